namespace Pavuro.Client.Session;

/// <summary>Leaves the game for a page.</summary>
public sealed class QuitBrowserRequest(string url) : QuitBaseCallback
{
    public void OnQuit()
    {
        Log.Info("QuitBrowserRequest");
        BrowserComm.ExecuteBrowserRequest(url);
    }
}
