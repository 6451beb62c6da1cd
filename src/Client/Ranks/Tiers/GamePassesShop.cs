using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>The page of one tier: how far the player is from it, what it brings, and what it costs to have it now.</summary>
public sealed class GamePassesShop : Component
{
    GamePassTier tier;

    // The template names these.

    public TierEmblem? Emblem { get; set; }

    public SceneObject? Lock { get; set; }

    public Text? HeaderText { get; set; }

    /// <summary>How long it takes to get there by playing.</summary>
    public Text? UnlockTimeText { get; set; }

    public Text? ProgressHeader { get; set; }

    public Text? ProgressText { get; set; }

    public ProgressBar? ProgressBar { get; set; }

    /// <summary>All crystals that there are in the game.</summary>
    public Text? CrystalAmount { get; set; }

    public GamePassesPurchaseButton? PurchaseButton { get; set; }

    /// <summary>Where the rewards go.</summary>
    public SceneObject? TierList { get; set; }

    public GamePassesShopContentCuller? ContentCuller { get; set; }

    /// <summary>With a <see cref="GamePassesSpawnRoleRewardInfo"/>.</summary>
    public SceneObject? SpawnRoleRewardInfoTemplate { get; set; }

    /// <summary>With a <see cref="GamePassesXpRewardInfo"/>.</summary>
    public SceneObject? XpRewardInfoTemplate { get; set; }

    /// <param name="place">On any screen.</param>
    public static void Open(Component place, GamePassTier tier) => place.FindAbove<SharedWindows>()?.Open<GamePassesShop>(page => page.tier = tier);

    /// <summary>Over the page, which has done its part.</summary>
    public void Celebrate(bool wasPurchased)
    {
        var (windows, stack) = (FindAbove<SharedWindows>()!, FindAbove<IUIStack>()!);
        stack.Close(Object);
        windows.Open<TierUnlockedPopupController>(popup => popup.Initialize(tier, wasPurchased, wasTempUnlocked: !wasPurchased));
    }

    protected override void Start()
    {
        Emblem!.Show(tier);
        HeaderText!.Value = TM.GetTextWithValues("Tier {0}", (int)tier);
        CrystalAmount!.Value = TM.GetTextWithValues("There are {0} crystals in this game.", GamePointAmountManager.GetTotalGamePointAmount());
        foreach (var role in SpawnRole.Of(tier))
        {
            var info = SpawnRoleRewardInfoTemplate!.Copy(TierList).Get<GamePassesSpawnRoleRewardInfo>()!;
            info.Initialize(role, Object);
            ContentCuller!.AddContentElement(info);
        }
        var xp = XpRewardInfoTemplate!.Copy(TierList).Get<GamePassesXpRewardInfo>()!;
        xp.Initialize(tier);
        ContentCuller!.AddContentElement(xp);
        ContentCuller.Initialize();
        PurchaseButton!.Initialize(tier, this);
        GamePassesManager.OnPlayerPlanetDataUpdated += UpdateUI;
        GamePassProgressionController.OnGamePassesProgressionUpdate += UpdateUI;
        UpdateUI();
    }

    protected override void OnDestroy()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= UpdateUI;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= UpdateUI;
    }

    void UpdateUI()
    {
        if (GamePassesManager.PlayerPlanetData is not { } own || GamePassesManager.PlayerTierStateCalculator is not { } calculator)
            return;
        bool isOwned = own.GamePassTier >= tier;
        int needed = TierWay.NeededFor(tier), points = isOwned ? needed : TierWay.PointsToward(tier, own.ProgressionGamePoints);
        var time = calculator.ProgressionThresholds[tier].EstimatedRequiredPlaytime;
        UnlockTimeText!.Value = isOwned ? TM._("It is yours.") : TM.GetTextWithValues("takes about {0} min.", Math.Max(1, (int)Math.Ceiling(time.TotalMinutes)));
        ProgressHeader!.Value = GameTierProgressBar.IsLeading ? TM._("Progress") : TM._("Progress Locked");
        ProgressText!.Value = GameTierProgressBar.IsLeading ? $"{points} / {needed}" : "";
        ProgressBar!.Progress = isOwned ? 1 : needed > 0 ? points / (float)needed : 0;
        Lock!.SetActive(GamePassesManager.UsableTier < tier);
    }
}
