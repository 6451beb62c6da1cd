namespace Pavuro.Foundation;

/// <summary>Hides less severe lines from the console. Subscribers to the log still receive them.</summary>
public sealed class ProxyLogHandler
{
    readonly Action<LogType, string> defaultLogHandler = Log.Sink;

    public ProxyLogHandler() => Log.Sink = Write;

    /// <summary>The least severe kind that is still shown.</summary>
    public LogType FilterLogTypeConsoleWrite { get; set; } = LogType.Log;

    public void Disable()
    {
        if (Log.Sink == Write)
            Log.Sink = defaultLogHandler;
    }

    bool IsAllowed(LogType type) => type == LogType.Exception || type <= FilterLogTypeConsoleWrite;

    void Write(LogType type, string message)
    {
        if (IsAllowed(type))
            defaultLogHandler(type, message);
    }
}
