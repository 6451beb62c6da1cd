using Pavuro.Client.Progression;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Opens the windows about a tier, for all screens of play mode.</summary>
public sealed class TierOffers : Component, ITierOffers
{
    public void Show(GamePassTier tier)
    {
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            FindAbove<SharedWindows>()?.Open<TierTestDetailsPopup>(popup => popup.Initialize(tier));
        else
            FindAbove<SharedWindows>()?.Open<TierDetailsPopup>(popup => popup.Initialize(tier));
    }

    public void ShowReward(GamePassTier tier, bool isLent) =>
        TierUnlockedPopupController.Open(this, tier, wasPurchased: false, wasTempUnlocked: isLent);
}

/// <summary>
/// A small window for players who want to use something that requires a higher tier. Shows which tier they need first, or lets them buy
/// this one. Updates when the player makes progress.
/// </summary>
public sealed class TierDetailsPopup : Component
{
    GamePassTier tier;

    public required TierProgress Progress { get; set; }

    public required GamePassesPurchaseButton PurchaseButton { get; set; }

    public required Text LockedDescriptionText { get; set; }

    /// <summary>Opens the tier that is required first.</summary>
    public required SceneObject LockedButton { get; set; }

    public required Text LockedButtonText { get; set; }

    /// <summary>The next tier that the player can reach.</summary>
    static GamePassTier LockedTier => GamePassesManager.PlayerPlanetData!.GamePassTier + 1;

    public void Initialize(GamePassTier tier)
    {
        this.tier = tier;
        Progress.Initialize(tier);
        PurchaseButton.Initialize(tier, Object);
        GamePassesManager.OnPlayerPlanetDataUpdated += UpdateLockedText;
        UpdateLockedText();
    }

    public void ShowTier() => GamePassesShop.Open(this, tier);

    public void ShowLockedTier() => GamePassesShop.Open(this, LockedTier);

    protected override void OnDestroy() => GamePassesManager.OnPlayerPlanetDataUpdated -= UpdateLockedText;

    /// <summary>The player may have received the tier on its page and returned.</summary>
    protected override void Update()
    {
        if (GamePassesManager.PlayerPlanetData?.GamePassTier >= tier)
            FindAbove<IUIStack>()?.Close(Object);
    }

    void UpdateLockedText()
    {
        bool isLocked = LockedTier < tier;
        Progress.HeaderText.Value = TM.GetTextWithValues(isLocked ? "Game Tier {0}: Locked" : "Game Tier {0}", (int)tier);
        LockedDescriptionText.Object.SetActive(isLocked);
        LockedButton.SetActive(isLocked);
        PurchaseButton.Object.SetActive(!isLocked);
        if (!isLocked)
            return;
        int next = (int)LockedTier;
        LockedButtonText.Value = TM.GetTextWithValues("GO TO TIER {0}", next);
        LockedDescriptionText.Value = (int)tier - next < 2
            ? TM.GetTextWithValues("You need to unlock Tier {0} before you can unlock this Tier.", next)
            : TM.GetTextWithValues("You need to unlock Tier {0} and {1} before you can unlock this Tier.", next, next + 1);
    }
}
