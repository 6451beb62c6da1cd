using System.Collections.Concurrent;

namespace Pavuro.Server;

/// <summary>
/// Writes the log on its own thread, because a terminal can stop reading: after Ctrl+S, or while text is selected on Windows. No world may
/// wait for that.
/// </summary>
public sealed class ConsoleLog : IDisposable
{
    /// <summary>In lines. If more are waiting, new ones are dropped.</summary>
    const int Capacity = 10_000;

    /// <summary>In ms. Maximum time to write the last lines.</summary>
    const int Timeout = 500;

    readonly BlockingCollection<string> lines = new(Capacity);
    readonly Thread thread;

    public ConsoleLog(TextWriter console)
    {
        thread = new Thread(() =>
        {
            foreach (string line in lines.GetConsumingEnumerable())
                try
                {
                    console.WriteLine(line);
                }
                catch (IOException)
                {
                    // The terminal was closed, or the disk with the log is full. The game continues without it.
                }
        }) { Name = "Log", IsBackground = true };
        thread.Start();
    }

    /// <summary>Can be called on any thread.</summary>
    public void Write(string line) => lines.TryAdd(line);

    /// <summary>Writes the last lines. No others may follow.</summary>
    public void Dispose()
    {
        lines.CompleteAdding();
        thread.Join(Timeout);
    }
}
