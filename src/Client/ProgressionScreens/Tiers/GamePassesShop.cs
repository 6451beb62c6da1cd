using Pavuro.Client.GameModes;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The page of a tier: the player's progress toward it, its rewards, and its current price.</summary>
public sealed class GamePassesShop : Component
{
    /// <summary>The width of a single reward, which leaves room for the page's header and close button above it.</summary>
    const float WidthAlone = 420;

    GamePassTier tier;

    public required TierProgress Progress { get; set; }

    /// <summary>The total number of crystals in the game.</summary>
    public required Text CrystalAmount { get; set; }

    public required GamePassesPurchaseButton PurchaseButton { get; set; }

    /// <summary>The parent of the rewards.</summary>
    public required SceneObject TierList { get; set; }

    public required GamePassesShopContentCuller ContentCuller { get; set; }

    /// <summary>Has a <see cref="GamePassesSpawnRoleRewardInfo"/>.</summary>
    public required SceneObject SpawnRoleRewardInfoTemplate { get; set; }

    /// <summary>Has a <see cref="GamePassesXpRewardInfo"/>.</summary>
    public required SceneObject XpRewardInfoTemplate { get; set; }

    /// <summary>Has a <see cref="TierUnlockedItemsRewardInfo"/>.</summary>
    public required SceneObject ItemsRewardInfoTemplate { get; set; }

    /// <param name="place">Any element of a screen.</param>
    public static void Open(Component place, GamePassTier tier) =>
        place.FindAbove<SharedWindows>()?.Open<GamePassesShop>(page => page.Initialize(tier));

    public void ShowGamePassShopInformationPopup() => FindAbove<SharedWindows>()?.Open<TierInformation>();

    /// <summary>If the player has reached the tier but not seen its celebration, shows that first.</summary>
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
            Add<TierUnlockedItemsRewardInfo>(ItemsRewardInfoTemplate).Initialize(tier, TM._("Items"), loot);
        if (TierItems.AccessOf(tier) is { Count: > 0 } access)
            Add<TierUnlockedItemsRewardInfo>(ItemsRewardInfoTemplate).Initialize(tier, TM._("Objects"), access);
        var experience = Add<GamePassesXpRewardInfo>(XpRewardInfoTemplate);
        experience.Initialize(tier);
        if (TierList.Children.Count == 1)
            experience.Rect.Width = WidthAlone;
        // The page isn't wider than its content.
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

/// <summary>Explains tiers and how to get them.</summary>
public sealed class TierInformation : PopElement;
