namespace Pavuro.Engine;

/// <summary>What a routine can yield besides null (the next frame).</summary>
public sealed class Wait
{
    internal readonly float Duration;
    internal readonly bool Real;

    Wait(float duration, bool real = false)
    {
        Duration = duration;
        Real = real;
    }

    /// <summary>After all cameras have drawn: pixels can be read back.</summary>
    public static readonly Wait EndOfFrame = new(0);

    /// <summary>Game time: stands still while the game is paused.</summary>
    public static Wait Seconds(float seconds) => new(seconds);

    public static Wait RealSeconds(float seconds) => new(seconds, true);
}
