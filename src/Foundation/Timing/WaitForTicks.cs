namespace Pavuro.Foundation;

/// <summary>A span of milliseconds on the server's clock.</summary>
public readonly struct WaitForTicks(int milliseconds)
{
    readonly int startTicks = ServerTime.Milliseconds;
    readonly uint maxTicks = unchecked((uint)milliseconds);

    public bool TimeIsUp => unchecked((uint)Diff(startTicks)) >= maxTicks;

    /// <summary>The clock's reading after so many milliseconds.</summary>
    public static int GetEnvironmentTick(int deltaMilliseconds) => unchecked(ServerTime.Milliseconds + deltaMilliseconds);

    public static int Diff(int startTicks) => unchecked(ServerTime.Milliseconds - startTicks);
}
