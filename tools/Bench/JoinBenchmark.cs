using System.Diagnostics;
using Pavuro.Client.Session;
using Pavuro.Foundation;

namespace Pavuro.Bench;

/// <summary>
/// The time that a player waits from the first packet to the server until they are in the sample world, at 60 frames per second.
/// </summary>
public sealed class JoinBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases => [new("net.join_ms", "ms", () => Join)];

    static double Join()
    {
        JoinedGame.Start();
        while (QBGameControllerBase.GameOrNull is null)
            JoinedGame.Frame();
        long start = Stopwatch.GetTimestamp();
        while (QBGameControllerBase.JoinState != QBJoinState.Playing)
            JoinedGame.Frame();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        JoinedGame.Leave();
        return milliseconds;
    }
}
