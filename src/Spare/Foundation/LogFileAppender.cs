namespace Pavuro.Spare;

/// <summary>Writes each line to a file immediately. Overwrites an existing file.</summary>
public sealed class LogFileAppender(string file) : IAppender, IDisposable
{
    readonly StreamWriter writer = new(file) { AutoFlush = true };

    public void Log(string loggerName, string message) => writer.WriteLine($"{loggerName}: {message}");

    public void Dispose() => writer.Dispose();
}
