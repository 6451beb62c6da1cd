using System.Diagnostics;

namespace Pavuro.Server.Tests;

/// <summary>The clock of a test's server. It stands still, however long the machine takes, until the test advances it.</summary>
sealed class TestClock : TimeProvider
{
    long now = Stopwatch.GetTimestamp();

    public override long GetTimestamp() => Volatile.Read(ref now);

    /// <param name="milliseconds">Worlds notice it in their next tick. Requests that are sent afterwards are answered after that.</param>
    public void Pass(long milliseconds) => Interlocked.Add(ref now, milliseconds * TimestampFrequency / 1000);
}
