using Pavuro.Client.Ads;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Offers XP for watching an ad when the server allows it: a button in the menu, and a notification with the same function.
/// </summary>
public sealed class FreeXPOffer : Component, IConditionalButton
{
    const int NoticeLifetime = 5;

    public bool IsAvailable => SessionState.Get<PerSession>().IsReady;

    /// <summary>Guests can't collect XP.</summary>
    static bool IsEnabled => !QBGameControllerBase.IsTouristSession && QBClientSettings.RewardedAdsEnabled;

    public void OnClick() => Accept(FindAbove<IModalPopupCreator>());

    internal static void OnReady()
    {
        if (!IsEnabled)
            return;
        SessionState.Get<PerSession>().IsReady = true;
        NotificationController.PushNotification(NotificationType.AdReady, (NotificationLifetime)6);
    }

    /// <summary>Each offer is valid for one ad.</summary>
    internal static void Accept(IModalPopupCreator? popups)
    {
        ref bool isReady = ref SessionState.Get<PerSession>().IsReady;
        if (!isReady)
            return;
        isReady = false;
        NotificationController.Withdraw(NotificationType.AdReady);
        var wait = popups?.Create();
        QBGameControllerBase.AdManager!.RequestRewardedAd(result =>
        {
            // The session may have ended by then.
            if (!QBGameControllerBase.IsAlive)
                return;
            wait.OrNull()?.FindAbove<IUIStack>()?.Close(wait!.Object);
            if (result != RewardedAdResult.RewardUnlocked)
                NotificationController.Answer(TM._("Failed to get reward. Try again later."), null, NoticeLifetime);
            QBGameControllerBase.OperationRequests.ClaimRewardedAdXP(result == RewardedAdResult.RewardUnlocked);
        }, AdContext.FreeXP);
    }

    sealed class PerSession
    {
        public bool IsReady;
    }
}

/// <summary>The offer is available. Clicking the notification accepts it.</summary>
public sealed class AdReadyNotification : TimedNotification
{
    public void OnClick()
    {
        Close();
        FreeXPOffer.Accept(FindAbove<IModalPopupCreator>());
    }
}
