using Pavuro.Network;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    static int serverTimeInMilliseconds, lastFrameServerTimeUpdate = -1;
    static int localTimeInMilliseconds, lastFrameLocalTimeUpdate = -1;

    /// <summary>Where the server's time is read: the peer, once there is one. Without a server this machine's own clock serves.</summary>
    public static Func<int> ServerClock { get; set; } = ReadOwnClock;

    /// <summary>Wraps around. Read once a frame, so that everybody in a frame sees the same.</summary>
    public static int ServerTimeInMilliSeconds
    {
        get
        {
            if (lastFrameServerTimeUpdate != Time.Frame)
            {
                lastFrameServerTimeUpdate = Time.Frame;
                serverTimeInMilliseconds = ServerClock();
            }
            return serverTimeInMilliseconds;
        }
    }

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

    static int ReadOwnClock() => Time.Ticks;

    static void ResetServerClock()
    {
        ServerClock = ReadOwnClock;
        lastFrameServerTimeUpdate = -1;
    }
}
