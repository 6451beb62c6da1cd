using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Notifies the player if the server doesn't respond. The world then stands still for a while, before the connection counts as lost.
/// Players should know that they didn't cause this, and that changes they make meanwhile may be lost.
/// </summary>
sealed class ServerTimeoutMonitor
{
    /// <summary>In ms. Even on poor networks, some data arrives every second.</summary>
    const int WarningDelay = 5000;

    const int SecondsToRead = 8;

    int timesTold;

    static string Warning => TM._("The server isn't answering right now. Hold on …");

    /// <summary>Called every frame during play.</summary>
    /// <param name="silence">Time without data from the server, in ms.</param>
    public void Update(int silence)
    {
        if (silence <= WarningDelay)
        {
            if (timesTold > 0)
                NotificationController.Withdraw(Warning);
            timesTold = 0;
        }
        else if (silence > WarningDelay + timesTold * SecondsToRead * 1000)
        {
            timesTold++;
            NotificationController.Answer(Warning, null, SecondsToRead);
        }
    }
}
