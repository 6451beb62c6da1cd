using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The player goes into play for the first time in this session, and is told who raises his experience here.</summary>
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
