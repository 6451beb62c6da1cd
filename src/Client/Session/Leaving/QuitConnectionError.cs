/*
 * Decides at construction how a lost connection is explained, and carries it out in OnQuit after
 * the session has ended. The constructor stores the choice in two fields, because the connection
 * and join state are read when the quit is requested.
 */
namespace Pavuro.Client.Session;

/// <summary>Shows the page for lost connections, unless the player left on purpose. Where there is no such page, the game tells it.</summary>
public sealed class QuitConnectionError : QuitBaseCallback
{
    readonly bool gotoDisconnectedPage;
    readonly string? words;

    public QuitConnectionError()
    {
        // Stored untranslated; OnQuit translates it when it is needed.
        words = QBGameControllerBase.JoinState == QBJoinState.Playing ? TM.N_("The connection to the game was lost.") : TM.N_("The game can't be reached.");
        if (QBGameControllerBase.Game is null)
        {
            Log.Warning("Game is null");
        }
        else if (QBGameControllerBase.Game.ConnState == QBConnState.DisconnectedByUser)
        {
            Log.Warning("Not going to disconnect page as disconnect was by user");
            // With no text and no page chosen, OnQuit does nothing.
            words = null;
        }
        else
        {
            gotoDisconnectedPage = true;
        }
    }

    public void OnQuit()
    {
        // An absent or empty address leads to the text instead.
        if (gotoDisconnectedPage && QBGameControllerBase.GameSessionData is { disconnectedURL.Length: > 0 } session)
            BrowserComm.ExecuteBrowserRequest(session.disconnectedURL);
        else if (words is not null)
            QBGameControllerBase.PartingWords = new(TM._(words));
    }
}
