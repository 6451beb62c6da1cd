using System.Collections;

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

public static class WaitForFrames
{
    /// <summary>A routine that calls back after so many frames; with 0 inside the call that starts it.</summary>
    public static IEnumerator Frames(int frameCount, Action callback)
    {
        for (; frameCount > 0; frameCount--)
            yield return null;
        callback();
    }
}
