namespace Pavuro.Spare;

/// <summary>Writes lines into a file, each at once. What the file held before is gone.</summary>
public sealed class LogFileAppender(string file) : IAppender, IDisposable
{
    readonly StreamWriter writer = new(file) { AutoFlush = true };

    public void Log(string loggerName, string message) => writer.WriteLine($"{loggerName}: {message}");

    public void Dispose() => writer.Dispose();
}
