using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>The page of one tier: how far the player is from it, what it brings, and what it costs to have it now.</summary>
public sealed class GamePassesShop : Component
{
    /// <summary>Of a reward that is the only one: the page has its header above it, and the cross beside that.</summary>
    const float WidthAlone = 420;

    GamePassTier tier;

    public required TierProgress Progress { get; set; }

    /// <summary>All crystals that there are in the game.</summary>
    public required Text CrystalAmount { get; set; }

    public required GamePassesPurchaseButton PurchaseButton { get; set; }

    /// <summary>Where the rewards go.</summary>
    public required SceneObject TierList { get; set; }

    public required GamePassesShopContentCuller ContentCuller { get; set; }

    /// <summary>With a <see cref="GamePassesSpawnRoleRewardInfo"/>.</summary>
    public required SceneObject SpawnRoleRewardInfoTemplate { get; set; }

    /// <summary>With a <see cref="GamePassesXpRewardInfo"/>.</summary>
    public required SceneObject XpRewardInfoTemplate { get; set; }

    /// <summary>With a <see cref="TierUnlockedItemsRewardInfo"/>.</summary>
    public required SceneObject ItemsRewardInfoTemplate { get; set; }

    /// <param name="place">On any screen.</param>
    public static void Open(Component place, GamePassTier tier) =>
        place.FindAbove<SharedWindows>()?.Open<GamePassesShop>(page => page.Initialize(tier));

    public void ShowGamePassShopInformationPopup() => FindAbove<SharedWindows>()?.Open<TierInformation>();

    /// <summary>Who has reached the tier without having seen it celebrated sees that first.</summary>
    protected override void Start()
    {
        if (TierUnlockedPopupController.IsDueFor(tier))
            TierUnlockedPopupController.Open(this, tier, wasPurchased: false, wasTempUnlocked: false);
        else
            GuestInformation.Offer(this);
    }

    void Initialize(GamePassTier tier)
    {
        this.tier = tier;
        CrystalAmount.Value = TM.GetTextWithValues("Crystals in this game: {0}",
            GamePointAmountManager.GetTotalGamePointAmount());
        foreach (var role in SpawnRole.Of(tier))
            Add<GamePassesSpawnRoleRewardInfo>(SpawnRoleRewardInfoTemplate).Initialize(role);
        if (TierItems.LootOf(tier) is { Count: > 0 } loot)
            Add<TierUnlockedItemsRewardInfo>(ItemsRewardInfoTemplate).Initialize(tier, TM._("To take"), loot);
        if (TierItems.AccessOf(tier) is { Count: > 0 } access)
            Add<TierUnlockedItemsRewardInfo>(ItemsRewardInfoTemplate).Initialize(tier, TM._("To use"), access);
        var experience = Add<GamePassesXpRewardInfo>(XpRewardInfoTemplate);
        experience.Initialize(tier);
        if (TierList.Children.Count == 1)
            experience.Rect.Width = WidthAlone;
        // The page is no wider than what it shows.
        TierList.Rect.Rebuild();
        ContentCuller.Rect.Width = MathF.Min(ContentCuller.Rect.Width, TierList.Rect.Width);
        ContentCuller.Initialize();
        Progress.Initialize(tier);
        PurchaseButton.Initialize(tier, window: null);
    }

    T Add<T>(SceneObject template) where T : Component, IGamePassShopContent
    {
        var reward = template.Copy(TierList).Get<T>()!;
        ContentCuller.AddContentElement(reward);
        return reward;
    }
}

/// <summary>Tells what tiers are, and the ways to them.</summary>
public sealed class TierInformation : PopElement;
