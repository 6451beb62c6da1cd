namespace Pavuro.Foundation;

/// <summary>
/// Runs all requests to web services: up to four at the same time, plus urgent ones. Failed requests are repeated after increasing delays,
/// and components that request the same file share one download. Updated once per frame.
/// </summary>
public static partial class AsyncWWWManager
{
    const int QuitTimeOut = 5000;
    const int MaxRequests = 4;
    const int MaxRetries = 3;

    /// <summary>How often new requests are retried. 0 while the game is closing.</summary>
    public static int Retries => Present.IsQuitting ? 0 : MaxRetries;

    /// <summary>Whether a running request has failed at least once.</summary>
    public static bool IsInTrouble => Present.Active.Exists(static request => request.IsInTrouble);

    /// <summary>The clock that measures the delays.</summary>
    public static TimeProvider Clock
    {
        get => Present.Clock;
        set => Present.Clock = value;
    }

    /// <summary>Delays in seconds, by the number of remaining retries.</summary>
    internal static ReadOnlySpan<int> RetryTimeouts => [30, 20, 10];

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>Adds a request to the queue. While the game is closing, it is dropped.</summary>
    public static void WWWRequest(AsyncWebRequest request)
    {
        if (Present.IsQuitting || request is CachedGetRequest cached && cached.FoundInCache(Present.Cache))
            return;
        Present.Waiting[(int)request.RequestPriority].Enqueue(request);
    }

    public static void Update()
    {
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteIgnoreAllConstraints, int.MaxValue);
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteWhileSyncronizing, MaxRequests);
        if (SessionState.JoinState == QBJoinState.Playing)
            AddRequestsToActiveRequests(WWWRequestPriority.WaitUntilSyncronizingIsDone, MaxRequests);

        // A callback can close or restart the game, which adds to the list.
        var (active, finished) = (Present.Active, Present.Finished);
        for (int i = 0; i < active.Count; i++)
        {
            var request = active[i];
            if (request.Update())
                finished.Add(request);
        }
        if (finished.Count > 0)
        {
            active.RemoveAll(finished.Contains);
            finished.Clear();
        }
        if (Present.IsQuitting)
            CheckQuit();
    }

    /// <summary>
    /// Finishes the important requests, for up to five seconds. Then a later <see cref="Update"/> calls <paramref name="quitHandled"/>.
    /// </summary>
    public static void ShutDown(Action quitHandled)
    {
        if (Present.IsQuitting)
        {
            Log.Error("Handle quit called twice");
            return;
        }
        Present.IsQuitting = true;
        Present.Waiting[(int)WWWRequestPriority.WaitUntilSyncronizingIsDone].Clear();
        Present.Active.RemoveAll(request => request.IsWaitingForAnotherTry);
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteIgnoreAllConstraints, int.MaxValue);
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteWhileSyncronizing, int.MaxValue);
        (Present.QuitTime, Present.QuitCallback) = (Clock.GetTimestamp(), quitHandled);
    }

    /// <summary>
    /// For components that are destroyed before the response arrives. Callbacks stay registered if they share a download, so every callback
    /// must check whether its component still exists.
    /// </summary>
    public static void UnsubscribeWWWRequest(Action<WebRequest> callback)
    {
        foreach (var request in Present.Active)
            Unsubscribe(request, callback);
        foreach (var queue in Present.Waiting)
            foreach (var request in queue)
                Unsubscribe(request, callback);
        Present.Cache.UnsubscribeCached(callback);
    }

    static void Unsubscribe(AsyncWebRequest request, Action<WebRequest> callback)
    {
        if (request.Callback == callback)
            request.Callback = null;
    }

    static void AddRequestsToActiveRequests(WWWRequestPriority priority, int limit)
    {
        var (active, queue) = (Present.Active, Present.Waiting[(int)priority]);
        while (active.Count < limit && queue.TryDequeue(out var request))
            active.Add(request);
    }

    static void CheckQuit()
    {
        if (Present.QuitCallback is not { } handled)
            return;
        if (Present.Active.Count > 0 && Clock.GetElapsedTime(Present.QuitTime).TotalMilliseconds <= QuitTimeOut)
            return;
        Log.Info(Present.Active.Count == 0
            ? "AsyncWWWManager successfully handled all request on quit."
            : "AsyncWWWManager failed to handle all request on quit.");
        Present.QuitCallback = null;
        handled();
    }

    /// <summary>Cancels all running requests when the session ends, without calling their callbacks.</summary>
    sealed class PerSession : IDisposable
    {
        public readonly List<AsyncWebRequest> Active = [];
        public readonly HashSet<AsyncWebRequest> Finished = [];
        public readonly Queue<AsyncWebRequest>[] Waiting = [new(), new(), new()];
        public readonly Cache Cache = new();
        public TimeProvider Clock = TimeProvider.System;
        public bool IsQuitting;
        public Action? QuitCallback;
        public long QuitTime;

        public void Dispose() => Active.ForEach(static request => request.Dispose());
    }
}

/// <summary>When a request may start.</summary>
public enum WWWRequestPriority
{
    /// <summary>After joining the world, up to four at the same time.</summary>
    WaitUntilSyncronizingIsDone = 0,

    /// <summary>At any time, up to four at the same time.</summary>
    ExecuteWhileSyncronizing = 1,

    /// <summary>Immediately.</summary>
    ExecuteIgnoreAllConstraints = 2,
}
