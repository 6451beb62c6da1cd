namespace Pavuro.Client.Session;

/// <summary>Shows the page for those who were away for too long.</summary>
public sealed class QuitIdle : QuitBaseCallback
{
    public void OnQuit()
    {
        if (QBGameControllerBase.GameSessionData is { idleURL.Length: > 0 } session)
            BrowserComm.ExecuteBrowserRequest(session.idleURL);
    }
}
