using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Limits the number of large packets under way to a client. On slow connections, more of them would only wait in a router, where they
/// delay or displace the packets of all players behind it. The limit depends on the round-trip time instead of packet loss, because many
/// connections lose packets without being full.
/// </summary>
sealed class SendWindow(NetPeer peer)
{
    /// <summary>In packets. The library sends up to 64 of them at the same time, and queues the rest.</summary>
    const int MinSize = 4, MinInitialSize = 8, MaxInitialSize = 64, MaxSize = 320;

    /// <summary>In ms: accepted waiting time in routers. Some of them drop packets after 100 ms.</summary>
    const double MaxQueueTime = 40;

    /// <summary>In ms: time per packet on a connection with 0.8 Mbit/s. Faster ones are detected within a few round trips.</summary>
    const double InitialPacketTime = 10;

    /// <summary>
    /// In ms: while somebody's upload or download fills the connection, about one packet is sent in each such interval. Otherwise, these
    /// transfers would take almost everything, because they don't give way.
    /// </summary>
    const double CongestedPacketTime = 25;

    /// <summary>Limits for a single change of the size, because the round-trip time can also change for other reasons.</summary>
    const double MaxReduction = 0.8, MaxGrowth = 1.5;

    // Used by several threads. The size has a fraction, because a small one could otherwise never grow by less than a quarter.
    double size = MinInitialSize;
    int underWay;

    // Only the connection's own threads write the following fields. Times are in ms.
    double shortest = double.MaxValue;
    double measuredSentAt;
    double measuredAt;
    double jitter;
    double lowestSize = MinSize;
    double total;
    int count;
    double resizedAt;
    bool hasQueued;

    /// <summary>Counts a packet that is about to be sent. Returns null if it has to wait.</summary>
    public Packet? TryAdd()
    {
        int before = Volatile.Read(ref underWay);
        // Nothing has been measured yet.
        if (shortest == double.MaxValue)
            size = Math.Clamp((peer.RoundTripTime + MaxQueueTime) / InitialPacketTime, MinInitialSize, MaxInitialSize);
        if (before >= size)
            return null;
        Interlocked.Increment(ref underWay);
        return new(this, ServerClock.LocalMilliseconds);
    }

    void Remove(double sentAt)
    {
        Interlocked.Decrement(ref underWay);
        double now = ServerClock.LocalMilliseconds;
        double roundTrip = now - sentAt;
        shortest = Math.Min(shortest, roundTrip);
        // Packets that arrive after later ones were probably lost and sent again. Those with the same acknowledgment hardly differ.
        if (sentAt > measuredSentAt && now - measuredAt > 1)
        {
            if (measuredAt > 0)
                jitter += (Math.Abs(roundTrip - (measuredAt - measuredSentAt)) - jitter) / 16;
            (measuredSentAt, measuredAt) = (sentAt, now);
            hasQueued |= roundTrip > shortest + MaxQueueTime / 2 + 2 * jitter;
        }
        // Until packets have to wait, the size doubles with each round trip.
        if (!hasQueued)
            size = Math.Min(size + 1, MaxSize);
        // Earlier packets don't show the effect of the current size.
        if (sentAt < resizedAt)
            return;
        total += roundTrip;
        if (++count < size / 4)
            return;
        if (hasQueued)
            Resize(total / count);
        (total, count, resizedAt) = (0, 0, now);
    }

    void Resize(double roundTrip)
    {
        double ratio = (shortest + MaxQueueTime + 2 * jitter) / roundTrip;
        double congestedSize = Math.Clamp(roundTrip / CongestedPacketTime, MinSize, MaxInitialSize);
        lowestSize = Math.Min(lowestSize, congestedSize);
        // So few packets don't cause the delay: the connection itself has become slower, or others fill it.
        if (size <= lowestSize && ratio < 1)
            (shortest, hasQueued, lowestSize) = (roundTrip, false, congestedSize);
        size = Math.Clamp(size * Math.Clamp(ratio, MaxReduction, MaxGrowth), lowestSize, MaxSize);
    }

    public sealed class Packet(SendWindow window, double sentAt)
    {
        /// <summary>Called when the client has acknowledged the packet.</summary>
        public void Arrive() => window.Remove(sentAt);
    }
}
