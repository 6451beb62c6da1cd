/*
 * Caches this machine's time per frame: the getter calls LocalClock only when the frame number has
 * changed, so a clock replaced after a read takes effect in the next frame.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// Starting at -1 lets a first read in frame 0 still reach the clock.
    /// </summary>
    static int localTimeInMilliseconds, lastFrameLocalTimeUpdate = -1;

    /// <inheritdoc cref="ServerTime.Milliseconds"/>
    public static int ServerTimeInMilliSeconds => ServerTime.Milliseconds;

    /// <summary>Where this machine's time is read.</summary>
    internal static Func<int> LocalClock { get; set; } = ReadLocalClock;

    /// <summary>This machine's clock, read once a frame, too.</summary>
    public static int LocalTimeInMilliSeconds
    {
        get
        {
            if (lastFrameLocalTimeUpdate != Time.Frame)
            {
                lastFrameLocalTimeUpdate = Time.Frame;
                localTimeInMilliseconds = LocalClock();
            }
            return localTimeInMilliseconds;
        }
    }

    internal static int ReadLocalClock() => NetworkPeer.LocalTimeInMilliSeconds;
}
