namespace Pavuro.Foundation;

/// <summary>The game server's clock, as far as it is known here.</summary>
public static class ServerTime
{
    static int milliseconds, lastRead = -1;

    /// <summary>Where the time is read. Without a server this machine's own clock serves.</summary>
    public static Func<int> Clock { get; set; } = ReadOwnClock;

    /// <summary>Wraps around. Read once a frame, so that everybody in a frame sees the same.</summary>
    public static int Milliseconds
    {
        get
        {
            if (lastRead != Time.Frame)
            {
                lastRead = Time.Frame;
                milliseconds = Clock();
            }
            return milliseconds;
        }
    }

    /// <summary>The server is gone.</summary>
    public static void Reset()
    {
        Clock = ReadOwnClock;
        lastRead = -1;
    }

    static int ReadOwnClock() => Time.Ticks;
}
