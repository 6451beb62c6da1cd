namespace Pavuro.Foundation;

/// <summary>Where the lines of named loggers go.</summary>
public interface IAppender
{
    void Log(string loggerName, string message);
}
