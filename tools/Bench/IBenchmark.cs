using System.Diagnostics;

namespace Pavuro.Bench;

/// <summary>A family of measured cases. Every class that implements it takes part; there is no list to add it to.</summary>
public interface IBenchmark
{
    IEnumerable<BenchmarkCase> Cases { get; }
}

/// <summary>One measured figure, named "family.what_unit".</summary>
/// <param name="Prepare">Builds what the case needs and hands back the run that is repeated, which gives the figure.</param>
public sealed record BenchmarkCase(string Name, string Unit, Func<Func<double>> Prepare)
{
    /// <summary>Every run starts a program of its own: there is nothing to warm up.</summary>
    public bool IsCold { get; init; }

    /// <summary>How many milliseconds a run takes.</summary>
    public static BenchmarkCase Milliseconds(string name, Func<Action> prepare) => new(name, "ms", () =>
    {
        var run = prepare();
        return () => Seconds(run) * 1000;
    });

    /// <summary>How much gets done in a second, given how much a run does.</summary>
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
