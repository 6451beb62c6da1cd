namespace Pavuro.Engine;

/// <summary>The engine's log: everybody writes here, a handler in front decides where lines go.</summary>
public static class Log
{
    /// <summary>What fails in every frame shall not cost the game its speed: of equal lines the console gets so many a second.</summary>
    const int MostEqualLines = 10;

    static readonly object gate = new();
    static readonly Dictionary<string, (LogType Type, int Count)> lately = [];
    static long secondEnds;

    /// <summary>Called for every line, on the thread that wrote it. Handlers may come and go inside the call.</summary>
    public static event Action<LogType, string, string>? Received;

    /// <summary>The least important kind that is taken; exceptions always are.</summary>
    public static LogType Filter { get; set; } = LogType.Log;

    /// <summary>Where lines end up; replaceable. The default writes to the console.</summary>
    public static Action<LogType, string> Sink { get; set; } = WriteToConsole;

    public static void Info(string message) => Write(LogType.Log, message);

    public static void Warning(string message) => Write(LogType.Warning, message);

    public static void Error(string message) => Write(LogType.Error, message);

    public static void Exception(Exception exception, object? context = null)
    {
        string message = $"{(context is null ? "" : context + ": ")}{exception.GetType().Name}: {exception.Message}";
        string stackTrace = exception.StackTrace ?? "";
        // What failed first says the most.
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
                // Not by way of the listeners: this one would fail again.
                lock (gate)
                    Sink(LogType.Exception, $"A listener of the log failed: {exception}");
            }
        }
    }

    static bool IsWanted(LogType type, string message)
    {
        long now = Environment.TickCount64;
        if (now >= secondEnds)
        {
            secondEnds = now + 1000;
            var leftOut = lately.Where(line => line.Value.Count > MostEqualLines).ToArray();
            lately.Clear();
            foreach (var (line, (lineType, count)) in leftOut)
                Sink(lineType, $"{count - MostEqualLines} times more: {line}");
        }
        int soFar = lately.GetValueOrDefault(message).Count + 1;
        lately[message] = (type, soFar);
        return soFar <= MostEqualLines;
    }

    static void WriteToConsole(LogType type, string message)
    {
        var writer = type is LogType.Log ? Console.Out : Console.Error;
        writer.WriteLine(type is LogType.Log ? message : $"{type}: {message}");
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
