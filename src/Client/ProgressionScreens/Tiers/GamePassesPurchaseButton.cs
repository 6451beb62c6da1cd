using Pavuro.Client.Flow;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The ways to get a tier: buying it, which is cheaper with each crystal, or trying it until the player dies.</summary>
public sealed class GamePassesPurchaseButton : Component
{
    GamePassTier tier;
    SceneObject? window;

    public required SceneObject PurchaseButton { get; set; }

    public required PriceLine PriceText { get; set; }

    /// <summary>Shown if another tier is required first. Clicking it shows a hint.</summary>
    public required SceneObject DisabledPurchaseButton { get; set; }

    public required PriceLine DisabledPriceText { get; set; }

    public required SceneObject FreeTryButton { get; set; }

    public required AdLabel FreeTrySign { get; set; }

    /// <summary>Visible while the player is trying the tier.</summary>
    public required SceneObject FreeTryActivated { get; set; }

    /// <summary>For builders, who can test the tier instead.</summary>
    public required Toggle TestToggle { get; set; }

    /// <summary>The player's gold, shown while there is something to buy.</summary>
    public required SceneObject Purse { get; set; }

    public required GamePassesTextBubble InformationTextBubble { get; set; }

    static bool IsBuilding => QBGameControllerBase.GameMode == QBGameMode.Edit;

    static int Gold => QBGameControllerBase.LocalPlayer.UserProfileData.Gold;

    PlayerTierState State => GamePassesManager.TierStates[tier];

    /// <param name="window">Closes when the player gets the tier. Null to stay open and show the new state.</param>
    public void Initialize(GamePassTier tier, SceneObject? window)
    {
        (this.tier, this.window) = (tier, window);
        GamePassesManager.OnPlayerPlanetDataUpdated += Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate += Show;
        Show();
    }

    public void OnButtonPress()
    {
        var windows = FindAbove<SharedWindows>()!;
        if (Gold >= Price())
            windows.Open<TierPurchasePopup>(Prepare);
        else if (QBGameControllerBase.IsTouristSession)
            GuestInformation.ShowAboutTiers(this);
        else
            windows.Open<TierPurchaseNotEnoughGoldErrorPopup>(Prepare);

        int Price() => State.RemainingGoldPriceRequired;

        void Prepare(TierQuestion question) => question.Initialize(tier, Price, () => Celebrate(wasPurchased: true));
    }

    public void OnDisabledButtonPressed() =>
        InformationTextBubble.Activate(TM.GetTextWithValues("You need to unlock game tier {0} first!", (int)tier - 1));

    public void OnFreeTryPressed() => TierTrial.Start(this, tier, () => Celebrate(wasPurchased: false));

    /// <param name="isOn">If false, the builder tests the game without tiers.</param>
    public void OnTestButtonPressed(bool isOn) => QBGameControllerBase.OperationRequests.SetTier(isOn ? tier : GamePassTier.Tier0);

    protected override void OnDestroy()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
    }

    /// <summary>The player may have left this screen in the meantime.</summary>
    void Celebrate(bool wasPurchased)
    {
        if (this == null)
            return;
        var (windows, stack) = (FindAbove<SharedWindows>()!, FindAbove<IUIStack>()!);
        stack.Close(window.OrNull());
        windows.Open<TierUnlockedPopupController>(popup => popup.Initialize(tier, wasPurchased, wasTempUnlocked: !wasPurchased));
    }

    void Show()
    {
        if (!GamePassesManager.GamePassesActive)
            return;
        var state = State;
        bool isNext = state.TierLockState == TierLockState.PurchaseUnlock && !IsBuilding, isTried = GamePassesManager.UsableTier >= tier;
        // Players need the service's pages to buy gold.
        bool isSold = !IsBuilding && QBGameControllerBase.Game.EmbeddedSiteConfigData.AllowsPages;
        PurchaseButton.SetActive(isNext && isSold);
        DisabledPurchaseButton.SetActive(state.TierLockState == TierLockState.Locked && isSold);
        FreeTryButton.SetActive(isNext && TierTrial.IsOfferedFor(tier));
        FreeTrySign.Show(TierTrial.TakesAd);
        FreeTryActivated.SetActive(isNext && isTried);
        Purse.SetActive(state.TierLockState != TierLockState.Unlocked && isSold);
        TestToggle.Object.SetActive(IsBuilding);
        TestToggle.SetQuietly(GamePassesManager.PlayerPlanetData?.GamePassTier == tier);
        PriceText.Show(state.RemainingGoldPriceRequired);
        DisabledPriceText.Show(state.RemainingGoldPriceRequired);
    }
}
