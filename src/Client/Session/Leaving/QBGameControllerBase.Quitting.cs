using System.Diagnostics;

namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    /// <summary>Milliseconds that closing the window waits for the session service to hear of it.</summary>
    const int PatienceWithLeaveNotice = 500;

    /// <summary>Null when the player knows why the session is over, or when a page tells it.</summary>
    [OutlivesSessions("Tells how the last one ended.")]
    public static PartingWords? PartingWords { get; set; }

    /// <summary>
    /// The one road out of a session, taken once. Open requests get a few seconds to finish; then the callback shows what is to be
    /// shown, and the program ends.
    /// </summary>
    public static void ApplicationQuit(QuitBaseCallback? quitCallback)
    {
        Log.Info("Application quit");
        if (Present.HasQuit)
            return;
        Present.HasQuit = true;
        // From the next line on no request is taken any more.
        SessionLocatorPing.LeaveSession();
        AsyncWWWManager.ShutDown(() =>
        {
            quitCallback?.OnQuit();
            Loop.Quit();
        });
    }

    /// <summary>The program ends: asked for above, or because the window was closed.</summary>
    void OnApplicationQuit()
    {
        HandleQuitDisconnect();
        CleanUp();
    }

    static void HandleQuitDisconnect()
    {
        DisconnectIsOk = true;
        if (GameOrNone is null)
            return;
        if (!Present.HasQuit && GameSessionData is { disconnectURL.Length: > 0 } session)
            SendAtOnce(session.disconnectURL);
        Present.HasQuit = true;
        if (Game.ConnState == QBConnState.Joined)
            Game.Peer.Disconnect();
    }

    // There is no next frame in which the requests' manager could do it.
    static void SendAtOnce(string address)
    {
        using var request = WebRequest.Get(address);
        request.Send();
        long start = Stopwatch.GetTimestamp();
        while (!request.IsDone && Stopwatch.GetElapsedTime(start).TotalMilliseconds < PatienceWithLeaveNotice)
            Thread.Sleep(1);
    }

    void CleanUp()
    {
        foreach (var area in PresentAreas)
            area.OnQuit();
        Object.SetActive(false);
        GameLoader.UnloadGame();
    }
}
