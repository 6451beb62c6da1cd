using System.Collections;

namespace Pavuro.Foundation;

/// <summary>A timeout in milliseconds on the server's clock.</summary>
public readonly struct WaitForTicks(int milliseconds)
{
    readonly int startTicks = ServerTime.Milliseconds;
    readonly uint maxTicks = unchecked((uint)milliseconds);

    public bool TimeIsUp => unchecked((uint)Diff(startTicks)) >= maxTicks;

    /// <summary>The time after the given number of milliseconds.</summary>
    public static int GetEnvironmentTick(int deltaMilliseconds) => unchecked(ServerTime.Milliseconds + deltaMilliseconds);

    public static int Diff(int startTicks) => unchecked(ServerTime.Milliseconds - startTicks);
}

/// <summary>A timeout in milliseconds on this machine's clock, which may wrap around in the meantime.</summary>
public readonly struct WaitForTicksLocal(int milliseconds)
{
    readonly int startTicks = Time.Ticks;
    readonly uint maxTicks = unchecked((uint)milliseconds);

    public bool TimeIsUp => unchecked((uint)Diff(startTicks)) >= maxTicks;

    /// <summary>The time after the given number of milliseconds.</summary>
    public static int GetEnvironmentTick(int deltaMilliseconds) => unchecked(Time.Ticks + deltaMilliseconds);

    public static int Diff(int startTicks) => unchecked(Time.Ticks - startTicks);
}

public static class WaitForFrames
{
    /// <summary>A routine that calls back after the given number of frames, or immediately if it is 0.</summary>
    public static IEnumerator Frames(int frameCount, Action callback)
    {
        for (; frameCount > 0; frameCount--)
            yield return null;
        callback();
    }
}
