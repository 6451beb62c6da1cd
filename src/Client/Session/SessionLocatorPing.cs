/*
 * Pings the session service from the update loop and quits the game when a ping fails. The
 * constructor subscribes to UpdateController and Dispose unsubscribes, so the owner must dispose
 * of it. Each update either starts a ping that is due or, once OnPingAnswered has recorded an
 * error, starts quitting.
 */
namespace Pavuro.Client.Session;

/// <summary>Notifies the session service every minute that the player is still connected. If a request fails, the session ends.</summary>
public sealed class SessionLocatorPing : IUpdatecontrollerSubscriberUpdate, IDisposable
{
    const int PingIntervalInMilliSeconds = 60000, FramesBeforeQuit = 5;

    /// <summary>
    /// Starts with 0 instead of the interval, so the first ping doesn't wait a minute.
    /// </summary>
    WaitForTicksLocal waitForTicks = new(0);
    bool pingInFlight, connectionLost, isQuitting;

    public SessionLocatorPing() => UpdateController.AddUpdateObject(this);

    /// <summary>Notifies the session service that the player has left. The response is ignored.</summary>
    public static void LeaveSession()
    {
        // Does nothing without a session or when its disconnect address is empty.
        if (QBGameControllerBase.GameSessionData is { disconnectURL.Length: > 0 } session)
            AsyncWWWManager.WWWRequest(new GetRequest(session.disconnectURL, null, WWWRequestPriority.ExecuteIgnoreAllConstraints));
    }

    public void UpdateControllerUpdate()
    {
        if (connectionLost)
        {
            // Updates go on during the frames before the end, and this keeps them from starting a
            // second quit.
            if (isQuitting)
                return;
            isQuitting = true;
            Log.Info("Quiting due to connection error, attempting to ping session locator.");
            RoutineHost.Start(WaitForFrames.Frames(FramesBeforeQuit,
                () => QBGameControllerBase.ApplicationQuit(new QuitConnectionError())));
        }
        else if (!pingInFlight && waitForTicks.TimeIsUp)
        {
            pingInFlight = true;
            AsyncWWWManager.WWWRequest(new GetRequest(QBGameControllerBase.GameSessionData!.pingURL, OnPingAnswered,
                WWWRequestPriority.ExecuteIgnoreAllConstraints));
        }
    }

    public void Dispose()
    {
        UpdateController.RemoveUpdateObject(this);
        AsyncWWWManager.UnsubscribeWWWRequest(OnPingAnswered);
    }

    void OnPingAnswered(WebRequest request)
    {
        // After an error pingInFlight stays true and no new ping is tried; one failure is enough.
        if (request.Error.Length > 0)
        {
            Log.Error($"Ping failed: {RedactedUrl.Of(request.Url)}");
            connectionLost = true;
            return;
        }
        // The minute runs from the answer, not from the request: if an answer takes 3 seconds,
        // pings are about 63 seconds apart.
        waitForTicks = new(PingIntervalInMilliSeconds);
        pingInFlight = false;
    }
}
