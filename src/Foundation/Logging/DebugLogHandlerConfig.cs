namespace Pavuro.Foundation;

public sealed record DebugLogHandlerConfig
{
    /// <summary>Whether only about one in a hundred sessions reports errors to the game server.</summary>
    public bool UseSamplingOnAndroidAndWebGL { get; init; }

    public bool UseProxyLogHandler { get; init; }

    /// <summary>The number of log lines before an error that are reported with it.</summary>
    public int MaxLogContextQueueCount { get; init; } = 4;

    /// <summary>The least severe kind of line that is written to the console if the proxy is used.</summary>
    public LogType FilterLogTypeConsoleWrite { get; init; } = LogType.Log;
}
