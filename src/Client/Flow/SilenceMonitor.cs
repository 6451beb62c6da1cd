using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// When the server falls, the world stands still for a while before the connection counts as lost. The player is told, so that he doesn't
/// look for the reason in what he does.
/// </summary>
sealed class SilenceMonitor
{
    /// <summary>In ms. However poor a network is, there is a sign of life each second.</summary>
    const int Unusual = 5000;

    const int SecondsToRead = 8;

    bool hasTold;

    /// <summary>Once a frame while playing.</summary>
    public void Update()
    {
        bool isSilent = QBGameControllerBase.Game.Peer.Silence > Unusual;
        if (isSilent && !hasTold)
            NotificationController.Answer(TM._("The server isn't answering right now. Hold on …"), null, SecondsToRead);
        hasTold = isSilent;
    }
}
