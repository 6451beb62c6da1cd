namespace Pavuro.Client.Logic;

/// <summary>
/// The server time in seconds, for objects that must be in the same position on all clients. It advances in fixed steps. To correct errors,
/// it makes them slightly longer or shorter, because sudden jumps would leave riders behind.
/// </summary>
public sealed class MoverClock
{
    /// <summary>Larger errors in seconds, for example after loading a world, are corrected with a jump.</summary>
    const double MaxError = 3;

    /// <summary>Fraction of the error that is corrected in each step. Small enough to hide the jitter of the network clock.</summary>
    const double Correction = 0.1;

    /// <summary>Maximum extra length of a step, relative to the normal length.</summary>
    const double MaxSpeedup = 2;

    /// <summary>At the last fixed step.</summary>
    public double Now { get; private set; }

    /// <summary>The time that is visible in this frame. Everything is shown with a delay of one step.</summary>
    public double Shown => Now + Time.FrameStart - Time.Fixed - Time.FixedDelta;

    /// <summary>Call this in every fixed step.</summary>
    /// <param name="serverMilliseconds">The network time at the start of the frame. It wraps around.</param>
    public void Step(int serverMilliseconds)
    {
        double due = ToSeconds(serverMilliseconds) - Time.FrameStart + Time.Fixed, error = due - Now - Time.FixedDelta;
        if (Math.Abs(error) > MaxError)
            Now = due;
        else
            Now += Time.FixedDelta * (1 + Math.Clamp(error * Correction / Time.FixedDelta, -0.5, MaxSpeedup));
    }

    public static double ToSeconds(int serverMilliseconds) => unchecked((uint)serverMilliseconds) / 1000.0;
}
