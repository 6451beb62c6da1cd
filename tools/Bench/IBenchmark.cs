namespace Pavuro.Bench;

/// <summary>A family of measured cases. Every class that implements it takes part; there is no list to add it to.</summary>
public interface IBenchmark
{
    IEnumerable<BenchmarkCase> Cases { get; }
}
