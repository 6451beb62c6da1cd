namespace Pavuro.Foundation;

/// <summary>
/// Every question to a web service goes through here: at most four at a time (urgent ones don't count as waiting), tried again
/// with growing pauses, and one transfer for all who ask for the same file. Stepped once a frame.
/// </summary>
public static partial class AsyncWWWManager
{
    const int QuitTimeOut = 5000;
    const int MaxRequests = 4;
    const int TriesAfterTheFirst = 3;

    static readonly List<AsyncWebRequest> activeRequests = [];
    static readonly Queue<AsyncWebRequest>[] requests = [new(), new(), new()];
    static readonly Cache cache = new();
    static readonly HashSet<AsyncWebRequest> finished = [];
    static readonly Predicate<AsyncWebRequest> isFinished = finished.Contains;
    static Action? quitCallback;
    static long quitTime;
    static bool isQuiting;

    /// <summary>How often a new request is tried again: not at all once the game is closing.</summary>
    public static int Retries { get; private set; } = TriesAfterTheFirst;

    /// <summary>What the pauses are measured with.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Seconds to wait, by the number of tries that are left.</summary>
    internal static ReadOnlySpan<int> RetryTimeouts => [30, 20, 10];

    /// <summary>Takes a request on; while the game is closing it is dropped.</summary>
    public static void WWWRequest(AsyncWebRequest request)
    {
        if (isQuiting || request is CachedGetRequest cached && cached.FoundInCache(cache))
            return;
        requests[(int)request.RequestPriority].Enqueue(request);
    }

    public static void Update()
    {
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteIgnoreAllConstraints, int.MaxValue);
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteWhileSyncronizing, MaxRequests);
        if (SessionState.JoinState == QBJoinState.Playing)
            AddRequestsToActiveRequests(WWWRequestPriority.WaitUntilSyncronizingIsDone, MaxRequests);

        // A callback may close the game or start it afresh, which adds to the list or empties it.
        for (int i = 0; i < activeRequests.Count; i++)
        {
            var request = activeRequests[i];
            if (request.Update())
                finished.Add(request);
        }
        if (finished.Count > 0)
        {
            activeRequests.RemoveAll(isFinished);
            finished.Clear();
        }
        if (isQuiting)
            CheckQuit();
    }

    /// <summary>
    /// Lets the requests that matter finish, but not for longer than five seconds; then <paramref name="quitHandled"/> is called, from
    /// a later <see cref="Update"/>.
    /// </summary>
    public static void ShutDown(Action quitHandled)
    {
        if (isQuiting)
        {
            Log.Error("Handle quit called twice");
            return;
        }
        isQuiting = true;
        requests[(int)WWWRequestPriority.WaitUntilSyncronizingIsDone].Clear();
        activeRequests.RemoveAll(request => request.IsWaitingForAnotherTry);
        Retries = 0;
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteIgnoreAllConstraints, int.MaxValue);
        AddRequestsToActiveRequests(WWWRequestPriority.ExecuteWhileSyncronizing, int.MaxValue);
        quitTime = Clock.GetTimestamp();
        quitCallback = quitHandled;
    }

    /// <summary>Drops everything; nobody is called.</summary>
    public static void Reset()
    {
        Retries = TriesAfterTheFirst;
        isQuiting = false;
        foreach (var queue in requests)
            queue.Clear();
        foreach (var request in activeRequests)
            request.Dispose();
        activeRequests.Clear();
        cache.Clear();
    }

    /// <summary>After the scenes were loaded afresh nobody may be left who waits for the end.</summary>
    public static void PostResetCleanup()
    {
        if (quitCallback is null)
            return;
        Log.Warning("AsyncWWWManager quitCallback is not null.");
        quitCallback = null;
    }

    /// <summary>
    /// For those who asked and are gone before the answer. Where several share a download their callbacks stay, so every callback
    /// of a component looks whether the component is still there.
    /// </summary>
    public static void UnsubscribeWWWRequest(Action<WebRequest> callback)
    {
        foreach (var request in activeRequests)
            Unsubscribe(request, callback);
        foreach (var queue in requests)
            foreach (var request in queue)
                Unsubscribe(request, callback);
        cache.UnsubscribeCached(callback);
    }

    static void Unsubscribe(AsyncWebRequest request, Action<WebRequest> callback)
    {
        if (request.Callback == callback)
            request.Callback = null;
    }

    static void AddRequestsToActiveRequests(WWWRequestPriority priority, int limit)
    {
        var queue = requests[(int)priority];
        while (activeRequests.Count < limit && queue.TryDequeue(out var request))
            activeRequests.Add(request);
    }

    static void CheckQuit()
    {
        if (quitCallback is not { } handled)
            return;
        if (activeRequests.Count > 0 && Clock.GetElapsedTime(quitTime).TotalMilliseconds <= QuitTimeOut)
            return;
        Log.Info(activeRequests.Count == 0
            ? "AsyncWWWManager successfully handled all request on quit."
            : "AsyncWWWManager failed to handle all request on quit.");
        quitCallback = null;
        handled();
    }
}

/// <summary>When a request may start.</summary>
public enum WWWRequestPriority
{
    /// <summary>In the world only, four at a time.</summary>
    WaitUntilSyncronizingIsDone = 0,

    /// <summary>At any time, four at a time.</summary>
    ExecuteWhileSyncronizing = 1,

    /// <summary>At once.</summary>
    ExecuteIgnoreAllConstraints = 2,
}
