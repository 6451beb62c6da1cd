/*
 * Leads from a press to a usable tier in steps that hand over through callbacks. Start either goes
 * straight to the request, if a try without an ad is available, or asks for an ad first, whose
 * result decides whether the request follows. The caller's action runs only when updated player
 * data shows a sufficient tier and the place still exists.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Lends the player the tier above his own until he respawns, as a rule for watching an advertisement.</summary>
static class FreeTry
{
    /// <summary>Builders set their tier as they like.</summary>
    public static bool IsOffered => QBClientSettings.RewardedAdsEnabled && QBGameControllerBase.GameMode != QBGameMode.Edit;

    /// <param name="place">On the screen that offers it.</param>
    /// <param name="tier">That he wants to use.</param>
    public static void Start(Component place, GamePassTier tier, Action unlocked)
    {
        if (!GamePassesManager.CanTogglePreview)
        {
            place.FindAbove<IModalPopupCreator>()?.Create(TM._("Free try cannot be activated at this moment."), TM._("An error occurred"));
        }
        else if (GamePassesManager.FreeTryWithoutAdAvailable)
        {
            // Used up before asking, so the next call needs an ad unless this is set again.
            GamePassesManager.FreeTryWithoutAdAvailable = false;
            Ask(place, tier, unlocked);
        }
        else
        {
            QBGameControllerBase.AdManager?.RequestRewardedAd(result => OnAdWatched(place, result, tier, unlocked), AdContext.PreviewTier);
        }
    }

    static void OnAdWatched(Component place, RewardedAdResult result, GamePassTier tier, Action unlocked)
    {
        // The screen may have been destroyed during the ad; then nothing is requested.
        if (place == null)
            return;
        var popups = place.FindAbove<IModalPopupCreator>();
        // While edit screens exist, any result counts as a reward. Otherwise a timeout ends
        // without a popup.
        if (result == RewardedAdResult.RewardUnlocked || QBGameControllerBase.EditModeUI is not null)
            Ask(place, tier, unlocked);
        else if (result == RewardedAdResult.RewardNotUnlocked)
            popups?.Create(TM._("The video was canceled. Your Free Try has not been activated."), TM._("Video canceled"));
        else if (result != RewardedAdResult.ErrorTimeout)
            popups?.Create(QBGameControllerBase.AdManager!.RewardedAdNotAvailableText, TM._("No Ad Available"));
    }

    static void Ask(Component place, GamePassTier tier, Action unlocked)
    {
        var stack = place.FindAbove<IUIStack>()!;
        var waiting = place.FindAbove<IModalPopupCreator>()!.Create().Object;
        // Subscribed before the request goes out, so that its answer can't be missed.
        GamePassesManager.OnPlayerPlanetDataUpdated += OnUpdate;
        QBGameControllerBase.OperationRequests.TogglePreviewTier();

        // Something else may have changed before the answer comes.
        void OnUpdate()
        {
            if (waiting != null && stack.PopToStackElement(waiting))
                stack.Pop();
            // Later updates then leave the stack alone.
            waiting = null;
            // If Tier 3 is wanted and Tier 2 usable, it keeps listening. Once the place is gone,
            // the next update unsubscribes without calling back.
            if (place != null && GamePassesManager.UsableTier < tier)
                return;
            GamePassesManager.OnPlayerPlanetDataUpdated -= OnUpdate;
            if (place != null)
                unlocked();
        }
    }
}
