namespace Pavuro.Spare;

/// <summary>
/// For developers: writes down every second of steps how far this client's time and the server's have come. They should stay together.
/// </summary>
public sealed class PerformanceTest : Component
{
    const int StepsBetweenLines = 60;

    int startTime, steps;
    double clientTime;

    public static PerformanceTest Instance =>
        SessionState.Find<PerformanceTest>().OrNone() ?? SceneObject.Create("PerformanceTest").Add<PerformanceTest>();

    public static void Init()
    {
        _ = Instance;
        Log.Info("Performancetest Init");
    }

    protected override void OnCreate() => SessionState.Set(this);

    protected override void Start()
    {
        startTime = ServerTime.Milliseconds;
        Log.Info("Performance Test Starting");
    }

    protected override void FixedUpdate()
    {
        clientTime += Time.Delta;
        if (++steps % StepsBetweenLines == 0)
            Log.Info($"Servertime : {ServerTime.Milliseconds - startTime} clientTime: {clientTime:0.###}");
    }
}

/// <summary>For developers: writes down when its object is switched on and off.</summary>
public sealed class EnableDisableTest : Component
{
    protected override void OnEnable() => Log.Info($"{Object.Name} enabled");

    protected override void OnDisable() => Log.Info($"{Object.Name} disabled");
}

/// <summary>For whoever lays out a tail, part by part: turns each part away from the middle of the world, where the tail begins.</summary>
public sealed class TailDebug : Component
{
    protected override void OnEnable() => Transform.Rotation = Rotations.FromTo(Vector3.UnitY, Transform.Position);
}
