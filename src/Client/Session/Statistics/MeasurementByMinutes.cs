namespace Pavuro.Client.Session;

/// <summary>Measures something every two minutes, from entering the world to minute 16.</summary>
public abstract class MeasurementByMinutes : Component
{
    const int Interval = 2, LastMinute = 16;

    int nextMinute;
    double startTime = double.PositiveInfinity;

    protected abstract void Post(int minute);

    protected override void Start()
    {
        if (QBGameControllerBase.LocalPlayerOrNull is { IsReady: true })
            Begin();
        else if (QBGameControllerBase.GameOrNull is { } game)
            game.QBPlayerContainer.OnLocalPlayerReady += Begin;
    }

    protected override void Update()
    {
        if (Time.NowExact - startTime <= nextMinute * 60)
            return;
        Post(nextMinute);
        nextMinute += Interval;
        Enabled = nextMinute <= LastMinute;
    }

    void Begin() => startTime = Time.NowExact;
}

/// <summary>Reports how the frame rate changes during a session.</summary>
public sealed class FPSDistributionManager : MeasurementByMinutes
{
    protected override void Post(int minute) => StatsWrapper.Value($"FPSMeasuredAtMinute{minute}", FpsCounter.Fps);
}

/// <summary>Reports how long players stay.</summary>
public sealed class SessionTimeDistributionManager : MeasurementByMinutes
{
    protected override void Post(int minute) => StatsWrapper.Count($"SessionTimeMeasuredAtMinute{minute}", 1);
}
