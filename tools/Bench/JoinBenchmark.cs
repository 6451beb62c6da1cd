using System.Diagnostics;
using Pavuro.Client.Session;
using Pavuro.Foundation;

namespace Pavuro.Bench;

/// <summary>
/// How long a player waits: from the first package to the server until he stands in the sample world, at 60 frames a second.
/// </summary>
public sealed class JoinBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases => [new("net.join_ms", "ms", () => Join)];

    static double Join()
    {
        JoinedGame.Start();
        while (QBGameControllerBase.GameOrNone is null)
            JoinedGame.Frame();
        long start = Stopwatch.GetTimestamp();
        while (QBGameControllerBase.JoinState != QBJoinState.Playing)
            JoinedGame.Frame();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        JoinedGame.Leave();
        return milliseconds;
    }
}
