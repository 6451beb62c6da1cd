using System.Diagnostics;

namespace Pavuro.Engine;

/// <summary>The clocks. Inside a fixed step <see cref="Delta"/> and <see cref="Now"/> read the fixed clock.</summary>
public static class Time
{
    static readonly Stopwatch watch = Stopwatch.StartNew();

    internal static double frameClock, fixedClock, sceneLoadedAt;
    internal static float frameDelta;
    internal static bool inFixedStep;

    /// <summary>Length of a fixed step in seconds.</summary>
    public const float FixedDelta = 0.02f;

    /// <summary>Seconds of game time since the last frame, or of one fixed step inside a fixed step.</summary>
    public static float Delta => inFixedStep ? FixedDelta : frameDelta;

    /// <summary>Length of the last frames on average: without the unrest of single ones.</summary>
    public static float SmoothDelta { get; internal set; }

    /// <summary>Game time in seconds at the start of this frame or fixed step.</summary>
    public static float Now => (float)NowExact;

    public static double NowExact => inFixedStep ? fixedClock : frameClock;

    /// <summary>Game time in seconds at the start of this frame, also inside a fixed step.</summary>
    public static double FrameStart => frameClock;

    /// <summary>The fixed clock, readable at any time.</summary>
    public static double Fixed => fixedClock;

    /// <summary>Real seconds since the program started, read live.</summary>
    public static double Real => watch.Elapsed.TotalSeconds;

    /// <summary>Real seconds since the last frame, whatever the game clock's speed.</summary>
    public static float RealDelta { get; internal set; }

    /// <summary>Real seconds that the game worked on the last frame, without waiting for the screen.</summary>
    public static double Worked { get; internal set; }

    /// <summary>Speed of the game clock; 0 pauses it.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Number of the frame being made; constant inside a frame.</summary>
    public static int Frame { get; internal set; }

    public static float SinceSceneLoaded => (float)(frameClock - sceneLoadedAt);

    /// <summary>Milliseconds since start; wraps like every 32-bit tick count.</summary>
    public static int Ticks => unchecked((int)watch.ElapsedMilliseconds);
}
