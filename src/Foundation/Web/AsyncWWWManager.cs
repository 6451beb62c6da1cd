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

    /// <summary>How often a new request is tried again: not at all once the game is closing.</summary>
    public static int Retries => Present.IsQuitting ? 0 : TriesAfterTheFirst;

    /// <summary>Something that was asked for needs more than one try.</summary>
    public static bool IsInTrouble => Present.Active.Exists(static request => request.IsInTrouble);

    /// <summary>What the pauses are measured with.</summary>
    public static TimeProvider Clock
    {
        get => Present.Clock;
        set => Present.Clock = value;
    }

    /// <summary>Seconds to wait, by the number of tries that are left.</summary>
    internal static ReadOnlySpan<int> RetryTimeouts => [30, 20, 10];

    static Kept Present => SessionState.Get<Kept>();

    /// <summary>Takes a request on; while the game is closing it is dropped.</summary>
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

        // A callback may close the game or start it afresh, which adds to the list.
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
    /// Lets the requests that matter finish, but not for longer than five seconds; then <paramref name="quitHandled"/> is called, from
    /// a later <see cref="Update"/>.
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
    /// For those who asked and are gone before the answer. Where several share a download their callbacks stay, so every callback
    /// of a component looks whether the component is still there.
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

    /// <summary>With the session goes every request that is under way; nobody is called.</summary>
    sealed class Kept : IDisposable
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
    /// <summary>In the world only, four at a time.</summary>
    WaitUntilSyncronizingIsDone = 0,

    /// <summary>At any time, four at a time.</summary>
    ExecuteWhileSyncronizing = 1,

    /// <summary>At once.</summary>
    ExecuteIgnoreAllConstraints = 2,
}
