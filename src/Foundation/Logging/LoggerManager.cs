namespace Pavuro.Foundation;

/// <summary>
/// Named loggers for a few talkative classes. Debug builds write everything; others only the loggers that LogSetup.ini names in its
/// first line, separated by commas ("*" for all).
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

    /// <summary>Of the session.</summary>
    public static LoggerManager Instance => SessionState.Get<LoggerManager>();

    /// <summary>Where the lines go: into the engine's log unless set.</summary>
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

    /// <summary>Somebody on this machine reads along, and wants to know more than what goes wrong.</summary>
    public static bool HasReader => File.Exists(SettingsFile);

    static string SettingsFile => Path.Combine(Folders.Settings, "LogSetup.ini");

    /// <summary>Without the file everything stays as it is.</summary>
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

/// <summary>Where the lines of named loggers go.</summary>
public interface IAppender
{
    void Log(string loggerName, string message);
}

public sealed class EngineLogAppender : IAppender
{
    public void Log(string loggerName, string message) => Engine.Log.Info($"[{loggerName}] {message}");
}
