namespace Pavuro.Spare;

/// <summary>
/// For developers: logs how far the client's and the server's time have advanced, once per second of fixed steps. They should stay
/// together.
/// </summary>
public sealed class PerformanceTest : Component
{
    const int StepsBetweenLines = 60;

    int startTime, steps;
    double clientTime;

    public static PerformanceTest Instance =>
        SessionState.Find<PerformanceTest>().OrNull() ?? SceneObject.Create("PerformanceTest").Add<PerformanceTest>();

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

/// <summary>For developers: logs when its object is enabled and disabled.</summary>
public sealed class EnableDisableTest : Component
{
    protected override void OnEnable() => Log.Info($"{Object.Name} enabled");

    protected override void OnDisable() => Log.Info($"{Object.Name} disabled");
}

/// <summary>For designing tails: points each part of a tail away from the center of the world, where the tail starts.</summary>
public sealed class TailDebug : Component
{
    protected override void OnEnable() => Transform.Rotation = Rotations.FromTo(Vector3.UnitY, Transform.Position);
}
