namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    static int serverTimeInMilliseconds, lastFrameServerTimeUpdate = -1;

    /// <summary>Where the server's time is read: the peer, once there is one. Without a server this machine's own clock serves.</summary>
    public static Func<int> ServerClock { get; set; } = static () => Time.Ticks;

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
}
