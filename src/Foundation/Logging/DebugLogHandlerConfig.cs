namespace Pavuro.Foundation;

public sealed record DebugLogHandlerConfig
{
    /// <summary>Only about one run in a hundred reports to the game server.</summary>
    public bool UseSamplingOnAndroidAndWebGL { get; init; }

    public bool UseProxyLogHandler { get; init; }

    /// <summary>How many of the lines before an error are reported with it.</summary>
    public int MaxLogContextQueueCount { get; init; } = 4;

    /// <summary>The least important kind of line on the console, when the proxy is used.</summary>
    public LogType FilterLogTypeConsoleWrite { get; init; } = LogType.Log;
}
