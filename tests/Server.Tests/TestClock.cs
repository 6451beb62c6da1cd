using System.Diagnostics;

namespace Pavuro.Server.Tests;

/// <summary>
/// A server's clock in the hands of a test. It stands still, however long the machine takes, until the test lets time pass, and then that
/// takes none.
/// </summary>
sealed class TestClock : TimeProvider
{
    long now = Stopwatch.GetTimestamp();

    public override long GetTimestamp() => Volatile.Read(ref now);

    /// <param name="milliseconds">Worlds notice on their next turn: whatever a client asks then is answered after it.</param>
    public void Pass(long milliseconds) => Interlocked.Add(ref now, milliseconds * TimestampFrequency / 1000);
}
