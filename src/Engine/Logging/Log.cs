namespace Pavuro.Engine;

/// <summary>The engine's log. The sink and the listeners decide where messages go.</summary>
public static class Log
{
    /// <summary>
    /// Maximum number of equal lines per second in the console, so that an error in every frame doesn't slow down the game.
    /// </summary>
    const int MaxEqualLines = 10;

    static readonly object gate = new();
    static readonly Dictionary<string, (LogType Type, int Count)> lately = [];
    static long secondEnds;

    /// <summary>Called for every message, on the thread that wrote it. Handlers may be added and removed during the call.</summary>
    public static event Action<LogType, string, string>? Received;

    /// <summary>The least important type that is logged. Exceptions always are.</summary>
    public static LogType Filter { get; set; } = LogType.Log;

    /// <summary>Writes the lines. The default writes to the console.</summary>
    public static Action<LogType, string> Sink { get; set; } = WriteToConsole;

    public static void Info(string message) => Write(LogType.Log, message);

    public static void Warning(string message) => Write(LogType.Warning, message);

    public static void Error(string message) => Write(LogType.Error, message);

    public static void Exception(Exception exception, object? context = null)
    {
        string message = $"{(context is null ? "" : context + ": ")}{exception.GetType().Name}: {exception.Message}";
        string stackTrace = exception.StackTrace ?? "";
        // The innermost exception is the most informative.
        if (exception.GetBaseException() is var cause && cause != exception)
            (message, stackTrace) = ($"{message} ({cause.GetType().Name}: {cause.Message})", $"{cause.StackTrace}\n{stackTrace}");
        Write(LogType.Exception, message, stackTrace);
    }

    public static void Write(LogType type, string message, string stackTrace = "")
    {
        if (type != LogType.Exception && type > Filter)
            return;
        lock (gate)
        {
            if (IsWanted(type, message))
                Sink(type, stackTrace.Length == 0 ? message : message + "\n" + stackTrace);
        }
        foreach (var listener in Delegate.EnumerateInvocationList(Received))
        {
            try
            {
                listener(type, message, stackTrace);
            }
            catch (Exception exception)
            {
                // Bypass the listeners, because this one would fail again.
                lock (gate)
                    Sink(LogType.Exception, $"A log listener failed: {exception}");
            }
        }
    }

    static bool IsWanted(LogType type, string message)
    {
        long now = Environment.TickCount64;
        if (now >= secondEnds)
        {
            secondEnds = now + 1000;
            var leftOut = lately.Where(line => line.Value.Count > MaxEqualLines).ToArray();
            lately.Clear();
            foreach (var (line, (lineType, count)) in leftOut)
                Sink(lineType, $"Repeated {count - MaxEqualLines} more times: {line}");
        }
        int soFar = lately.GetValueOrDefault(message).Count + 1;
        lately[message] = (type, soFar);
        return soFar <= MaxEqualLines;
    }

    static void WriteToConsole(LogType type, string message)
    {
        var writer = type is LogType.Log ? Console.Out : Console.Error;
        try
        {
            writer.WriteLine(type is LogType.Log ? message : $"{type}: {message}");
        }
        catch (IOException)
        {
            // The terminal was closed, or the disk with the log is full. The game continues without it.
        }
    }
}

public enum LogType
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
