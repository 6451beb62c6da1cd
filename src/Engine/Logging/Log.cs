namespace Pavuro.Engine;

/// <summary>The engine's log: everybody writes here, a handler in front decides where lines go.</summary>
public static class Log
{
    static readonly object gate = new();

    /// <summary>Called for every line, on the thread that wrote it. Handlers may come and go inside the call.</summary>
    public static event Action<LogType, string, string>? Received;

    /// <summary>The least important kind that is taken; exceptions always are.</summary>
    public static LogType Filter { get; set; } = LogType.Log;

    /// <summary>Where lines end up; replaceable. The default writes to the console.</summary>
    public static Action<LogType, string> Sink { get; set; } = WriteToConsole;

    public static void Info(string message) => Write(LogType.Log, message);

    public static void Warning(string message) => Write(LogType.Warning, message);

    public static void Error(string message) => Write(LogType.Error, message);

    public static void Exception(Exception exception, object? context = null) =>
        Write(LogType.Exception, $"{(context is null ? "" : context + ": ")}{exception.GetType().Name}: {exception.Message}", exception.StackTrace ?? "");

    public static void Write(LogType type, string message, string stackTrace = "")
    {
        if (type != LogType.Exception && type > Filter)
            return;
        lock (gate)
            Sink(type, stackTrace.Length == 0 ? message : message + "\n" + stackTrace);
        Received?.Invoke(type, message, stackTrace);
    }

    static void WriteToConsole(LogType type, string message)
    {
        var writer = type is LogType.Log ? Console.Out : Console.Error;
        writer.WriteLine(type is LogType.Log ? message : $"{type}: {message}");
    }
}
