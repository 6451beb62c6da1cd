namespace Pavuro.Foundation;

/// <summary>
/// A request to a web service, which is retried if it fails. Start it with <see cref="AsyncWWWManager.WWWRequest"/>. The callback receives
/// the finished <see cref="WebRequest"/> and has to check its error.
/// </summary>
public abstract class AsyncWebRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority)
{
    protected readonly string path = path;
    int retries = AsyncWWWManager.Retries;
    long retryTime;
    TimeSpan currentTimeout;
    State state;

    enum State
    {
        Created = 0,
        Running = 1,
        Waiting = 2,
    }

    public WWWRequestPriority RequestPriority { get; } = priority;

    /// <summary>Called once, when the request has finished. Several callbacks are called in the order in which they were added.</summary>
    public Action<WebRequest>? Callback { get; set; } = callback;

    /// <summary>Whether the request has failed and will be retried.</summary>
    public bool IsWaitingForAnotherTry => state == State.Waiting;

    /// <summary>Whether at least one attempt has failed.</summary>
    public bool IsInTrouble => retryTime != 0;

    /// <summary>Whether the request may be retried.</summary>
    protected virtual bool CanBeRepeated => true;

    /// <summary>The current attempt.</summary>
    protected WebRequest? Request { get; private set; }

    /// <summary>Whether the result has been delivered.</summary>
    protected bool IsDone { get; private set; }

    /// <summary>Advances the request. Returns true when it has finished.</summary>
    public bool Update()
    {
        if (state == State.Running)
            return UpdateRunningState();
        if (state == State.Created || AsyncWWWManager.Clock.GetElapsedTime(retryTime) > currentTimeout)
            GotoRunState();
        return false;
    }

    /// <summary>Cancels the current attempt.</summary>
    public void Dispose() => Request?.Dispose();

    public override string ToString() => path;

    /// <summary>Creates a new engine request for each attempt.</summary>
    protected abstract WebRequest Create();

    void GotoRunState()
    {
        Request = Create();
        state = State.Running;
        Request.Send();
    }

    bool UpdateRunningState()
    {
        if (!Request!.IsDone || !ReadyToDoCallback(Request))
            return false;
        IsDone = true;
        // Each callback is called separately, because an exception must not affect others that share the download.
        foreach (var callback in Delegate.EnumerateInvocationList(Callback))
        {
            try
            {
                callback(Request);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
        Callback = null;
        return true;
    }

    bool ReadyToDoCallback(WebRequest request)
    {
        if (request.Error.Length == 0)
            return true;
        // Retrying doesn't help if the server has rejected the request or the host name is wrong. A client that joins a game has already
        // reached the host by its name, so then only the network is interrupted.
        bool isFinal = request.Error[0] == '4'
            || request.Error == WebRequest.UnknownHost && SessionState.JoinState == QBJoinState.None;
        // There are no more retries once the game is closing.
        if (!isFinal && CanBeRepeated && retries > 0 && AsyncWWWManager.Retries > 0)
        {
            retries--;
            retryTime = AsyncWWWManager.Clock.GetTimestamp();
            currentTimeout = TimeSpan.FromSeconds(AsyncWWWManager.RetryTimeouts[retries]);
            state = State.Waiting;
            foreach (var (name, value) in request.ResponseHeaders)
                if (!RedactedUrl.IsSecretHeader(name))
                    Log.Info($"{name} {value}");
            request.Dispose();
            return false;
        }
        Log.Warning("Failed url: " + RedactedUrl.Of(request.Url));
        Log.Error(request.Error);
        return true;
    }
}
