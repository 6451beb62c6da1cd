namespace Pavuro.Foundation;

/// <summary>A span of milliseconds on this machine's clock, which may wrap around meanwhile.</summary>
public readonly struct WaitForTicksLocal(int milliseconds)
{
    readonly int startTicks = Time.Ticks;
    readonly uint maxTicks = unchecked((uint)milliseconds);

    public bool TimeIsUp => unchecked((uint)Diff(startTicks)) >= maxTicks;

    /// <summary>The clock's reading after so many milliseconds.</summary>
    public static int GetEnvironmentTick(int deltaMilliseconds) => unchecked(Time.Ticks + deltaMilliseconds);

    public static int Diff(int startTicks) => unchecked(Time.Ticks - startTicks);
}
