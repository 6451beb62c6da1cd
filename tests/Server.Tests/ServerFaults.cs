using System.Collections.Concurrent;

namespace Pavuro.Server.Tests;

/// <summary>Collects the exceptions that a server logs. Players may not notice them, so tests fail because of them.</summary>
sealed class ServerFaults
{
    readonly ConcurrentQueue<string> lines = new();

    public ServerFaults(ServerOptions options)
    {
        var log = options.Log;
        options.Log = line =>
        {
            // Unlike rejections, exceptions are logged with a stack trace.
            if (line.Contains("\n   at "))
                lines.Enqueue(line);
            log(line);
        };
    }

    /// <summary>Exceptions since the last call. Tests that cause some on purpose have to take them.</summary>
    public string[] Take()
    {
        var taken = new List<string>();
        while (lines.TryDequeue(out string? line))
            taken.Add(line);
        return [.. taken];
    }

    /// <summary>Unlike <c>Assert.Empty</c>, this shows the stack traces.</summary>
    public void AssertNone() => Assert.True(lines.IsEmpty, string.Join('\n', lines));
}
