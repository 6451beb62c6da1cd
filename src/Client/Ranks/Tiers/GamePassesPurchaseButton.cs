using Pavuro.Client.Flow;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>What the player can do to have a tier: buy it, cheaper with each crystal, or try it until he dies.</summary>
public sealed class GamePassesPurchaseButton : Component
{
    GamePassTier tier;
    SceneObject? window;

    public required SceneObject PurchaseButton { get; set; }

    public required PriceLine PriceText { get; set; }

    /// <summary>Another tier comes first. A press says so.</summary>
    public required SceneObject DisabledPurchaseButton { get; set; }

    public required PriceLine DisabledPriceText { get; set; }

    public required SceneObject FreeTryButton { get; set; }

    public required AdSign FreeTrySign { get; set; }

    /// <summary>He tries it at the moment.</summary>
    public required SceneObject FreeTryActivated { get; set; }

    /// <summary>In place of all that for builders, who try out what it is like to have a tier.</summary>
    public required Toggle TestToggle { get; set; }

    /// <summary>What he can pay with, while there is something to buy.</summary>
    public required SceneObject Purse { get; set; }

    public required GamePassesTextBubble InformationTextBubble { get; set; }

    static bool IsBuilding => QBGameControllerBase.GameMode == QBGameMode.Edit;

    static int Gold => QBGameControllerBase.LocalPlayer.UserProfileData.Gold;

    PlayerTierState State => GamePassesManager.TierStates[tier];

    /// <param name="window">Closes when the player has the tier; none to stay and show that.</param>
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

    public void OnFreeTryPressed() => FreeTry.Start(this, tier, () => Celebrate(wasPurchased: false));

    /// <param name="isOn">Otherwise he tests as who has just begun.</param>
    public void OnTestButtonPressed(bool isOn) => QBGameControllerBase.OperationRequests.SetTier(isOn ? tier : GamePassTier.Tier0);

    protected override void OnDestroy()
    {
        GamePassesManager.OnPlayerPlanetDataUpdated -= Show;
        GamePassProgressionController.OnGamePassesProgressionUpdate -= Show;
    }

    /// <summary>He may have left meanwhile.</summary>
    void Celebrate(bool wasPurchased)
    {
        if (this == null)
            return;
        var (windows, stack) = (FindAbove<SharedWindows>()!, FindAbove<IUIStack>()!);
        stack.Close(window.OrNone());
        windows.Open<TierUnlockedPopupController>(popup => popup.Initialize(tier, wasPurchased, wasTempUnlocked: !wasPurchased));
    }

    void Show()
    {
        if (!GamePassesManager.GamePassesActive)
            return;
        var state = State;
        bool isNext = state.TierLockState == TierLockState.PurchaseUnlock && !IsBuilding, isTried = GamePassesManager.UsableTier >= tier;
        // Where players can't get to the service's pages, they can't get gold either.
        bool isSold = !IsBuilding && QBGameControllerBase.Game.EmbeddedSiteConfigData.AllowsPages;
        PurchaseButton.SetActive(isNext && isSold);
        DisabledPurchaseButton.SetActive(state.TierLockState == TierLockState.Locked && isSold);
        FreeTryButton.SetActive(isNext && FreeTry.IsOfferedFor(tier));
        FreeTrySign.Show(FreeTry.TakesAd);
        FreeTryActivated.SetActive(isNext && isTried);
        Purse.SetActive(state.TierLockState != TierLockState.Unlocked && isSold);
        TestToggle.Object.SetActive(IsBuilding);
        TestToggle.SetQuietly(GamePassesManager.PlayerPlanetData?.GamePassTier == tier);
        PriceText.Show(state.RemainingGoldPriceRequired);
        DisabledPriceText.Show(state.RemainingGoldPriceRequired);
    }
}
