namespace Pavuro.Foundation;

/// <summary>
/// Named loggers for a few verbose classes. Debug builds write all of them; other builds only those named in the first line of
/// LogSetup.ini, separated by commas ("*" for all).
/// </summary>
public sealed class LoggerManager
{
    readonly Dictionary<string, Logger> loggers = [];
    readonly HashSet<string> interestingLoggers = [];
#if DEBUG
    bool appendAll = true;
#else
    bool appendAll;
#endif

    /// <summary>The logger manager of the session.</summary>
    public static LoggerManager Instance => SessionState.Get<LoggerManager>();

    /// <summary>Receives the lines. By default, they go to the engine's log.</summary>
    public IAppender Appender { get; set; } = new EngineLogAppender();

    public ILogger GetLogger(Type type) => GetLogger(type.Name);

    public ILogger GetLogger(string name)
    {
        if (!loggers.TryGetValue(name, out var logger))
            loggers.Add(name, logger = new(this, name));
        return logger;
    }

    public void Log(string loggerName, string message)
    {
        if (appendAll || interestingLoggers.Contains(loggerName))
            Appender.Log(loggerName, message);
    }

    /// <summary>Whether this machine has a LogSetup.ini, which means that somebody reads the log and wants more than errors.</summary>
    public static bool HasReader => File.Exists(SettingsFile);

    static string SettingsFile => Path.Combine(Folders.Settings, "LogSetup.ini");

    /// <summary>Changes nothing if the file doesn't exist.</summary>
    public void ApplySettingsFromIniFile()
    {
        if (HasReader)
            ApplySettingsFromIniFile(SettingsFile);
    }

    internal void ApplySettingsFromIniFile(string file)
    {
        appendAll = false;
        string names = File.ReadLines(file).FirstOrDefault("");
        foreach (string name in names.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            interestingLoggers.Add(name);
            appendAll |= name == "*";
        }
    }

    sealed class Logger(LoggerManager manager, string name) : ILogger
    {
        public void Log(string message) => manager.Log(name, message);
    }
}

public interface ILogger
{
    void Log(string message);
}

/// <summary>Receives the lines of named loggers.</summary>
public interface IAppender
{
    void Log(string loggerName, string message);
}

public sealed class EngineLogAppender : IAppender
{
    public void Log(string loggerName, string message) => Engine.Log.Info($"[{loggerName}] {message}");
}
