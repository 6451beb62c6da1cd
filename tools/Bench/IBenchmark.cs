using System.Diagnostics;

namespace Pavuro.Bench;

/// <summary>A family of benchmarks. All classes that implement it are found automatically.</summary>
public interface IBenchmark
{
    IEnumerable<BenchmarkCase> Cases { get; }
}

/// <summary>A benchmark that measures one value, named "family.what_unit".</summary>
/// <param name="Prepare">Creates everything that the benchmark needs, and returns the repeated part, which returns the value.</param>
public sealed record BenchmarkCase(string Name, string Unit, Func<Func<double>> Prepare)
{
    /// <summary>Whether each run starts its own program, so that there is nothing to warm up.</summary>
    public bool IsCold { get; init; }

    /// <summary>Measures the duration of a run in milliseconds.</summary>
    public static BenchmarkCase Milliseconds(string name, Func<Action> prepare) => new(name, "ms", () =>
    {
        var run = prepare();
        return () => Seconds(run) * 1000;
    });

    /// <summary>Measures the throughput per second, from the amount of work in a run.</summary>
    public static BenchmarkCase PerSecond(string name, string unit, Func<(double Amount, Action Run)> prepare) => new(name, unit, () =>
    {
        var (amount, run) = prepare();
        return () => amount / Seconds(run);
    });

    static double Seconds(Action run)
    {
        long start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
