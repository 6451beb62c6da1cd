namespace Pavuro.Foundation;

/// <summary>
/// One question to a web service, with as many attempts as it takes. Hand it to <see cref="AsyncWWWManager.WWWRequest"/>; the callback
/// gets the finished <see cref="WebRequest"/>, and has to look at its error.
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

    /// <summary>Called once, when the request is finished; several callbacks are called in the order in which they were added.</summary>
    public Action<WebRequest>? Callback { get; set; } = callback;

    /// <summary>It has failed, and will be tried again later.</summary>
    public bool IsWaitingForAnotherTry => state == State.Waiting;

    /// <summary>At least one attempt has failed.</summary>
    public bool IsInTrouble => retryTime != 0;

    /// <summary>A failed attempt may be followed by another.</summary>
    protected virtual bool CanBeRepeated => true;

    /// <summary>The present attempt.</summary>
    protected WebRequest? Request { get; private set; }

    /// <summary>The result has been delivered.</summary>
    protected bool IsDone { get; private set; }

    /// <summary>One step; true when the request has finished.</summary>
    public bool Update()
    {
        if (state == State.Running)
            return UpdateRunningState();
        if (state == State.Created || AsyncWWWManager.Clock.GetElapsedTime(retryTime) > currentTimeout)
            GotoRunState();
        return false;
    }

    /// <summary>Breaks the present attempt off.</summary>
    public void Dispose() => Request?.Dispose();

    public override string ToString() => path;

    /// <summary>A new engine request for each attempt.</summary>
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
        // Each by itself: one that fails mustn't keep the others from a download they share.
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
        // What the server refuses it refuses again, and a name that isn't known doesn't become known in a minute.
        bool isFinal = request.Error[0] == '4' || request.Error == WebRequest.UnknownHost;
        // Nobody waits for another try when the game is closing.
        if (!isFinal && CanBeRepeated && retries > 0 && AsyncWWWManager.Retries > 0)
        {
            retries--;
            retryTime = AsyncWWWManager.Clock.GetTimestamp();
            currentTimeout = TimeSpan.FromSeconds(AsyncWWWManager.RetryTimeouts[retries]);
            state = State.Waiting;
            foreach (var (name, value) in request.ResponseHeaders)
                if (!LoggedAddress.IsSecretHeader(name))
                    Log.Info($"{name} {value}");
            request.Dispose();
            return false;
        }
        Log.Warning("Failed url: " + LoggedAddress.Of(request.Url));
        Log.Error(request.Error);
        return true;
    }
}
