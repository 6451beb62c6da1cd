namespace Pavuro.Foundation;

/// <summary>The game server's clock, as far as it is known here.</summary>
public static class ServerTime
{
    /// <summary>Where the time is read. Without a server this machine's own clock serves.</summary>
    public static Func<int> Clock
    {
        get => SessionState.Get<Kept>().Clock;
        set => SessionState.Get<Kept>().Clock = value;
    }

    /// <summary>Wraps around. Read once a frame, so that everybody in a frame sees the same.</summary>
    public static int Milliseconds
    {
        get
        {
            var time = SessionState.Get<Kept>();
            if (time.LastRead != Time.Frame)
            {
                time.LastRead = Time.Frame;
                time.Milliseconds = time.Clock();
            }
            return time.Milliseconds;
        }
    }

    /// <summary>The server is gone.</summary>
    public static void Reset() => SessionState.Set(new Kept());

    sealed class Kept
    {
        public Func<int> Clock = static () => Time.Ticks;
        public int Milliseconds, LastRead = -1;
    }
}
