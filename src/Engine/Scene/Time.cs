using System.Diagnostics;

namespace Pavuro.Engine;

/// <summary>The clocks. In a fixed step, <see cref="Delta"/> and <see cref="Now"/> use the fixed clock.</summary>
public static class Time
{
    static readonly Stopwatch watch = Stopwatch.StartNew();

    internal static double frameClock, fixedClock, sceneLoadedAt;
    internal static float frameDelta;
    internal static bool inFixedStep;

    /// <summary>The length of a fixed step in seconds.</summary>
    public const float FixedDelta = 0.02f;

    /// <summary>Seconds of game time since the last frame. In a fixed step, the length of that step.</summary>
    public static float Delta => inFixedStep ? FixedDelta : frameDelta;

    /// <summary>The average length of the last frames, without the fluctuations of single ones.</summary>
    public static float SmoothDelta { get; internal set; }

    /// <summary>The game time in seconds at the start of this frame or fixed step.</summary>
    public static float Now => (float)NowExact;

    public static double NowExact => inFixedStep ? fixedClock : frameClock;

    /// <summary>The game time in seconds at the start of this frame, also in a fixed step.</summary>
    public static double FrameStart => frameClock;

    /// <summary>The fixed clock, also outside of fixed steps.</summary>
    public static double Fixed => fixedClock;

    /// <summary>Real seconds since the program started, at the time of the call.</summary>
    public static double Real => watch.Elapsed.TotalSeconds;

    /// <summary>Real seconds since the last frame, regardless of the game clock's speed.</summary>
    public static float RealDelta { get; internal set; }

    /// <summary>Real seconds that the last frame took, without waiting for the screen.</summary>
    public static double Worked { get; internal set; }

    /// <summary>The speed of the game clock. 0 pauses the game.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>The number of the current frame.</summary>
    public static int Frame { get; internal set; }

    public static float SinceSceneLoaded => (float)(frameClock - sceneLoadedAt);

    /// <summary>Milliseconds since the start. Wraps around like every 32-bit tick count.</summary>
    public static int Ticks => unchecked((int)watch.ElapsedMilliseconds);
}
