namespace Pavuro.Client.Session;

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
