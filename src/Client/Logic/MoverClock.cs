namespace Pavuro.Client.Logic;

/// <summary>
/// The server's time in seconds, for what has to be in the same place on all clients. It goes on evenly from step to step and smooths
/// out what the network's clock is off now and then; only after a standstill it jumps.
/// </summary>
public sealed class MoverClock
{
    const double farthestOff = 0.1;

    /// <summary>Seconds in which it makes up for most of an error.</summary>
    const double patience = 0.5;

    double ahead;

    /// <summary>At the start of this frame or fixed step.</summary>
    public double Now => Time.NowExact + ahead;

    /// <summary>Once a frame.</summary>
    /// <param name="serverMilliseconds">As the network counts them, wrapping around.</param>
    public void Follow(int serverMilliseconds)
    {
        double error = ToSeconds(serverMilliseconds) - Now;
        ahead += Math.Abs(error) < farthestOff ? error * Math.Min(1, Time.Delta / patience) : error;
    }

    public static double ToSeconds(int serverMilliseconds) => unchecked((uint)serverMilliseconds) / 1000.0;
}
