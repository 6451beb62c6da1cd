namespace Pavuro.Client.Logic;

/// <summary>
/// The server's time in seconds, for what has to be in the same place on all clients. It goes on in fixed steps, a little longer or
/// shorter ones where it is off: what leaps through the world leaves behind who rides it.
/// </summary>
public sealed class MoverClock
{
    /// <summary>Further off than this, after a world was loaded for example, it leaps all the same.</summary>
    const double FarthestOff = 3;

    /// <summary>Part of an error that one step makes up for; much less than the network's clock trembles would be seen.</summary>
    const double Correction = 0.1;

    /// <summary>How much longer than usual a step may get.</summary>
    const double MostHaste = 2;

    /// <summary>At the last fixed step.</summary>
    public double Now { get; private set; }

    /// <summary>What is shown in this frame: everything is seen as it was one step before.</summary>
    public double Shown => Now + Time.FrameStart - Time.Fixed - Time.FixedDelta;

    /// <summary>In every fixed step.</summary>
    /// <param name="serverMilliseconds">At the start of the frame, as the network counts them, wrapping around.</param>
    public void Step(int serverMilliseconds)
    {
        double due = ToSeconds(serverMilliseconds) - Time.FrameStart + Time.Fixed, error = due - Now - Time.FixedDelta;
        if (Math.Abs(error) > FarthestOff)
            Now = due;
        else
            Now += Time.FixedDelta * (1 + Math.Clamp(error * Correction / Time.FixedDelta, -0.5, MostHaste));
    }

    public static double ToSeconds(int serverMilliseconds) => unchecked((uint)serverMilliseconds) / 1000.0;
}
