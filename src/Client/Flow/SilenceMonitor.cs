using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// When the server falls, the world stands still for a while before the connection counts as lost. All that time the player is told, so
/// that he doesn't look for the reason in what he does, nor builds on what will be gone.
/// </summary>
sealed class SilenceMonitor
{
    /// <summary>In ms. However poor a network is, there is a sign of life each second.</summary>
    const int Unusual = 5000;

    const int SecondsToRead = 8;

    int timesTold;

    /// <summary>Once a frame while playing.</summary>
    /// <param name="silence">How long nothing has come from the server, in ms.</param>
    public void Update(int silence)
    {
        if (silence <= Unusual)
            timesTold = 0;
        else if (silence > Unusual + timesTold * SecondsToRead * 1000)
        {
            timesTold++;
            NotificationController.Answer(TM._("The server isn't answering right now. Hold on …"), null, SecondsToRead);
        }
    }
}
