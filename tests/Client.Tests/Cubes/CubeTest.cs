/*
 * Silences the engine's log during a test and gathers everything but plain log entries in
 * Problems; Dispose restores the sink and clears the scenes, so an override must call it.
 */
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Records the engine's log, so that tests can check for expected lines.</summary>
public abstract class CubeTest : IDisposable
{
    protected readonly List<string> Problems = [];

    /// <summary>
    /// Read before the constructor replaces the sink.
    /// </summary>
    readonly Action<LogType, string> sink = Log.Sink;

    protected CubeTest()
    {
        Log.Received += Collect;
        Log.Sink = (_, _) => { };
    }

    public virtual void Dispose()
    {
        Scenes.Clear();
        Log.Received -= Collect;
        Log.Sink = sink;
        GC.SuppressFinalize(this);
    }

    void Collect(LogType type, string message, string stack)
    {
        if (type != LogType.Log)
            Problems.Add(message);
    }
}
