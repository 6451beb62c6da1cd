namespace Pavuro.Engine.Tests;

/// <summary>Starts each test with an empty world and no input, and collects the errors in the log.</summary>
public abstract class EngineTest : IDisposable
{
    protected readonly List<string> Errors = [];

    protected EngineTest()
    {
        Scenes.Clear();
        Input.Reset();
        Log.Received += Collect;
    }

    public virtual void Dispose()
    {
        Log.Received -= Collect;
        Scenes.Clear();
        GC.SuppressFinalize(this);
    }

    void Collect(LogType type, string message, string stack)
    {
        if (type is not (LogType.Log or LogType.Warning))
            Errors.Add(message);
    }
}
