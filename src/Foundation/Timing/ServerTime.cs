namespace Pavuro.Foundation;

/// <summary>The game server's clock, as estimated by this client.</summary>
public static class ServerTime
{
    /// <summary>The source of the time. Without a server, it is this machine's own clock.</summary>
    public static Func<int> Clock
    {
        get => SessionState.Get<PerSession>().Clock;
        set => SessionState.Get<PerSession>().Clock = value;
    }

    /// <summary>Wraps around. It is read once per frame, so that all code in a frame uses the same time.</summary>
    public static int Milliseconds
    {
        get
        {
            var time = SessionState.Get<PerSession>();
            if (time.LastRead != Time.Frame)
            {
                time.LastRead = Time.Frame;
                time.Milliseconds = time.Clock();
            }
            return time.Milliseconds;
        }
    }

    /// <summary>Call this when the connection to the server ends.</summary>
    public static void Reset() => SessionState.Set(new PerSession());

    sealed class PerSession
    {
        public Func<int> Clock = static () => Time.Ticks;
        public int Milliseconds, LastRead = -1;
    }
}
