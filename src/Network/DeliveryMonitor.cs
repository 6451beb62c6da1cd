namespace Pavuro.Network;

/// <summary>
/// Detects that nothing is delivered anymore, though the other side still responds to keep-alives. The library repeats lost packets by the
/// wall clock: when that is set back by an hour, a lost packet would delay all others by an hour.
/// </summary>
sealed class DeliveryMonitor
{
    long before;
    double since = ServerClock.LocalMilliseconds;

    /// <param name="delivered">Changes with each delivery.</param>
    /// <param name="isWaiting">Whether there is anything to deliver.</param>
    /// <param name="timeout">In ms.</param>
    public bool IsStuck(long delivered, bool isWaiting, int timeout)
    {
        double now = ServerClock.LocalMilliseconds;
        if (!isWaiting || delivered != before)
            (before, since) = (delivered, now);
        return now - since > timeout;
    }
}
