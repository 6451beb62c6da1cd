namespace Pavuro.Client.Logic;

/// <summary>
/// The server's time in seconds, for what has to be in the same place on all clients. It goes on evenly from step to step; where it
/// was off, after a long frame for example, it catches up little by little, so that nobody is thrown off what he rides.
/// </summary>
public sealed class MoverClock
{
    /// <summary>Further off than this it jumps.</summary>
    const double farthestOff = 3;

    /// <summary>How much faster or slower than usual it may run.</summary>
    const double mostHaste = 0.25;

    /// <summary>Seconds in which it makes up for most of a small error.</summary>
    const double patience = 0.5;

    double ahead;

    /// <summary>At the start of this frame or fixed step.</summary>
    public double Now => Time.NowExact + ahead;

    /// <summary>Once a frame.</summary>
    /// <param name="serverMilliseconds">As the network counts them, wrapping around.</param>
    public void Follow(int serverMilliseconds)
    {
        double measured = ToSeconds(serverMilliseconds) - Time.NowExact, error = measured - ahead;
        if (Math.Abs(error) < farthestOff)
            ahead += Math.Clamp(error / patience, -mostHaste, mostHaste) * Math.Min(Time.Delta, patience);
        else
            ahead = measured;
    }

    /// <summary>Back on the server's time at once.</summary>
    public void Set(int serverMilliseconds) => ahead = ToSeconds(serverMilliseconds) - Time.NowExact;

    public static double ToSeconds(int serverMilliseconds) => unchecked((uint)serverMilliseconds) / 1000.0;
}
