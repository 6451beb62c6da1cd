using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Handles the first time that the player enters play in a session, and notifies them of players who boost their XP.</summary>
static class FirstTimePressPlayController
{
    public static bool HaveBeenPressed => FpsCounter.StartedPlaying;

    public static void OnFirstTimePlayIsPressed()
    {
        FpsCounter.StartedPlaying = true;
        if (XPBoostTracker.Boosters.Any())
            NotificationController.PushNotification(NotificationType.XPBoost, NotificationLifetime.High);
    }
}
