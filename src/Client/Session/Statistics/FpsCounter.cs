/*
 * Keeps a running frame rate for other code and reports it once. Update puts each frame's rate
 * into a ring of ten and averages the ring. OnCreate registers the component in SessionState,
 * where the static Fps finds it, or gives 0 without one. CollectFPSMetric follows once more than
 * 30 seconds have passed since the first frame in which the player was playing.
 */
namespace Pavuro.Client.Session;

/// <summary>Average frames per second over the last ten frames. Reported once, after 30 seconds of play.</summary>
public sealed class FpsCounter : Component
{
    const float TimeBeforeMetricCollectionInSeconds = 30;

    readonly float[] frameTimes = new float[10];
    int idx;
    float fps, startTime = -1;
    bool metricsCollected;

    /// <summary>Whether the player has pressed play.</summary>
    public static bool StartedPlaying
    {
        get => SessionState.Get<PerSession>().StartedPlaying;
        set => SessionState.Get<PerSession>().StartedPlaying = value;
    }

    public static float Fps => SessionState.Find<FpsCounter>().OrNull()?.fps ?? 0;

    protected override void OnCreate() => SessionState.Set(this);

    protected override void Update()
    {
        frameTimes[idx] = Time.RealDelta > 0 ? 1 / Time.RealDelta : 0;
        idx = (idx + 1) % frameTimes.Length;
        // The ring starts with zeros, so the average climbs over the first ten frames: after one
        // frame at 60 it is 6.
        fps = frameTimes.Average();
        if (metricsCollected || !StartedPlaying || QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        // Negative means not begun. Once set it stays, so later time outside Playing counts too.
        if (startTime < 0)
            startTime = Time.Now;
        if (Time.Now - startTime > TimeBeforeMetricCollectionInSeconds)
            CollectFPSMetric();
    }

    sealed class PerSession
    {
        public bool StartedPlaying;
    }

    void CollectFPSMetric()
    {
        metricsCollected = true;
        // An average of 75 is reported as 60, while the log gets 75.
        float reported = Math.Clamp(fps, 0, 60);
        StatsWrapper.Count(reported < 20 ? "FPSBucket0-20" : reported < 30 ? "FPSBucket20-30" : "FPSBucket30+", 1);
        Log.Info($"FPS collected: {fps}");
        StatsWrapper.Value("FPS", reported);
        StatsWrapper.Value("RoundTripTime", QBGameControllerBase.GameOrNull?.Peer.RoundTripTime ?? 0);
        QBGameControllerBase.GameOrNull?.OperationRequestSender.IncrementStatRequest(IncrementStatRequestType.FPS, (int)reported);
    }
}
