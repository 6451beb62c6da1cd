namespace Pavuro.Client.Session;

/// <summary>Runs after the session has ended.</summary>
public interface QuitBaseCallback
{
    void OnQuit();
}

/// <summary>Opens a web page.</summary>
public sealed class QuitBrowserRequest(string url) : QuitBaseCallback
{
    public void OnQuit()
    {
        Log.Info("QuitBrowserRequest");
        BrowserComm.ExecuteBrowserRequest(url);
    }
}

/// <summary>Opens the web page for idle players. If there is none, the game shows a message.</summary>
public sealed class QuitIdle : QuitBaseCallback
{
    public void OnQuit()
    {
        if (QBGameControllerBase.GameSessionData is { idleURL.Length: > 0 } session)
            BrowserComm.ExecuteBrowserRequest(session.idleURL);
        else
            QBGameControllerBase.DisconnectMessage = new(TM._("You were away for a long time, so the game went on without you."));
    }
}

/// <summary>
/// Opens the web page for lost connections, unless the player disconnected on purpose. If there is no page, the game shows a message.
/// </summary>
public sealed class QuitConnectionError : QuitBaseCallback
{
    readonly bool gotoDisconnectedPage;
    readonly string? words;

    /// <param name="reason">In English, if known.</param>
    public QuitConnectionError(string? reason = null)
    {
        words = reason ?? (QBGameControllerBase.JoinState == QBJoinState.Playing
            ? TM.N_("The connection to the game was lost.")
            : TM.N_("The game can't be reached."));
        if (QBGameControllerBase.GameOrNull is null)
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
            QBGameControllerBase.DisconnectMessage = new(Text.Escape(TM._(words)));
    }
}
