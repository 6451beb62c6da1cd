using System.Diagnostics;

namespace Pavuro.Client.Session;

public abstract partial class QBGameControllerBase
{
    /// <summary>In ms. Limits how long closing the window waits for the request to the session service.</summary>
    const int LeaveRequestTimeout = 500;

    /// <summary>Null if the player knows why the session ended, or if a web page explains it.</summary>
    [OutlivesSessions("Explains how the previous session ended.")]
    public static DisconnectMessages? DisconnectMessage { get; set; }

    /// <summary>
    /// Ends the session and the program; further calls do nothing. Pending requests get a few seconds to finish. Then the callback shows
    /// the player what is needed.
    /// </summary>
    public static void ApplicationQuit(QuitBaseCallback? quitCallback)
    {
        Log.Info("Application quit");
        if (Present.HasQuit)
            return;
        Present.HasQuit = true;
        // ShutDown accepts no further requests.
        SessionLocatorPing.LeaveSession();
        AsyncWWWManager.ShutDown(() =>
        {
            quitCallback?.OnQuit();
            Loop.Quit();
        });
    }

    /// <summary>Called when the program ends, either by <see cref="ApplicationQuit"/> or because the window was closed.</summary>
    void OnApplicationQuit()
    {
        HandleQuitDisconnect();
        CleanUp();
    }

    static void HandleQuitDisconnect()
    {
        DisconnectIsOk = true;
        if (GameOrNull is null)
            return;
        if (!Present.HasQuit && GameSessionData is { disconnectURL.Length: > 0 } session)
            SendAtOnce(session.disconnectURL);
        Present.HasQuit = true;
        if (Game.ConnState != QBConnState.Joined)
            return;
        try
        {
            foreach (var module in PresentModules)
                module.OnLeaving();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "The last changes can't be sent");
        }
        Game.Peer.Disconnect();
    }

    // Blocks, because the request manager won't get another frame to send it.
    static void SendAtOnce(string address)
    {
        using var request = WebRequest.Get(address);
        request.Send();
        long start = Stopwatch.GetTimestamp();
        while (!request.IsDone && Stopwatch.GetElapsedTime(start).TotalMilliseconds < LeaveRequestTimeout)
            Thread.Sleep(1);
    }

    void CleanUp()
    {
        foreach (var module in PresentModules)
            module.OnQuit();
        Object.SetActive(false);
        GameLoader.UnloadGame();
    }
}
