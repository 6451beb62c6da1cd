namespace Pavuro.Client.Session;

/// <summary>What is still to be done once the session has ended.</summary>
public interface QuitBaseCallback
{
    void OnQuit();
}

/// <summary>Leaves the game for a page.</summary>
public sealed class QuitBrowserRequest(string url) : QuitBaseCallback
{
    public void OnQuit()
    {
        Log.Info("QuitBrowserRequest");
        BrowserComm.ExecuteBrowserRequest(url);
    }
}

/// <summary>Shows the page for those who were away for too long, or tells them in the game.</summary>
public sealed class QuitIdle : QuitBaseCallback
{
    public void OnQuit()
    {
        if (QBGameControllerBase.GameSessionData is { idleURL.Length: > 0 } session)
            BrowserComm.ExecuteBrowserRequest(session.idleURL);
        else
            QBGameControllerBase.PartingWords = new(TM._("You were away for a long time, so the game went on without you."));
    }
}

/// <summary>
/// Shows the page for lost connections, unless the player left on purpose. Where there is no such page, the game tells it.
/// </summary>
public sealed class QuitConnectionError : QuitBaseCallback
{
    readonly bool gotoDisconnectedPage;
    readonly string? words;

    /// <param name="reason">In English, if it is known.</param>
    public QuitConnectionError(string? reason = null)
    {
        words = reason ?? (QBGameControllerBase.JoinState == QBJoinState.Playing
            ? TM.N_("The connection to the game was lost.")
            : TM.N_("The game can't be reached."));
        if (QBGameControllerBase.GameOrNone is null)
        {
            Log.Warning("Game is null");
        }
        else if (QBGameControllerBase.Game.ConnState == QBConnState.DisconnectedByUser)
        {
            Log.Warning("Not going to disconnect page as disconnect was by user");
            words = null;
        }
        else
        {
            gotoDisconnectedPage = true;
        }
    }

    public void OnQuit()
    {
        if (gotoDisconnectedPage && QBGameControllerBase.GameSessionData is { disconnectedURL.Length: > 0 } session)
            BrowserComm.ExecuteBrowserRequest(session.disconnectedURL);
        else if (words is not null)
            QBGameControllerBase.PartingWords = new(Text.Escape(TM._(words)));
    }
}
