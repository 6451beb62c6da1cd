/*
 * Decides at construction whether quitting leads to the disconnected page; OnQuit only acts on
 * that decision, so later changes of ConnState don't matter.
 */
namespace Pavuro.Client.Session;

/// <summary>Shows the page for lost connections, unless the player left on purpose.</summary>
public sealed class QuitConnectionError : QuitBaseCallback
{
    readonly bool gotoDisconnectedPage;

    public QuitConnectionError()
    {
        if (QBGameControllerBase.Game is null)
            Log.Warning("Game is null");
        else if (QBGameControllerBase.Game.ConnState == QBConnState.DisconnectedByUser)
            Log.Warning("Not going to disconnect page as disconnect was by user");
        else
            gotoDisconnectedPage = true;
    }

    public void OnQuit()
    {
        // Without session data, or with a null or empty disconnectedURL, the pattern fails and no
        // page opens.
        if (gotoDisconnectedPage && QBGameControllerBase.GameSessionData is { disconnectedURL.Length: > 0 } session)
            BrowserComm.ExecuteBrowserRequest(session.disconnectedURL);
    }
}
