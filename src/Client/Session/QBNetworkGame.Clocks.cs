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

    /// <summary>This machine's clock, read once a frame, too.</summary>
    public static int LocalTimeInMilliSeconds
    {
        get
        {
            if (lastFrameLocalTimeUpdate != Time.Frame)
            {
                lastFrameLocalTimeUpdate = Time.Frame;
                localTimeInMilliseconds = NetworkPeer.LocalTimeInMilliSeconds;
            }
            return localTimeInMilliseconds;
        }
    }

    static int ReadOwnClock() => Time.Ticks;

    static void ResetServerClock()
    {
        ServerClock = ReadOwnClock;
        lastFrameServerTimeUpdate = -1;
    }
}
