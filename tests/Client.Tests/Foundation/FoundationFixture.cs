/*
 * Gives each test a clean start by replacing static state: scene, settings folder, session, clock
 * and log listener. Dispose clears the scene, ends the session, stops listening and deletes the
 * folder. Tests move the managers' time with Advance, and use Until to keep requests and frames
 * going until a result is there.
 */
using System.Diagnostics;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

/// <summary>An empty world with its own settings folder, a manual clock, and the collected log.</summary>
public abstract class FoundationFixture : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
    readonly HandClock clock = new();

    protected FoundationFixture()
    {
        Scenes.Clear();
        Folders.Use(folder);
        SessionState.End();
        AsyncWWWManager.Clock = DataUploadManager.Clock = clock;
        Log.Received += Collect;
    }

    protected List<(LogType Type, string Text)> Lines { get; } = [];

    /// <summary>
    /// Any type other than these two counts as an error. The query runs again each time it is read,
    /// so it includes later lines.
    /// </summary>
    protected IEnumerable<string> Errors => Lines.Where(line => line.Type is not (LogType.Log or LogType.Warning))
        .Select(line => line.Text);

    protected void Advance(double seconds) => clock.Advance(seconds);

    public virtual void Dispose()
    {
        Scenes.Clear();
        Log.Received -= Collect;
        SessionState.End();
        Directory.Delete(folder, true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Processes requests until the condition is true.</summary>
    protected void Until(Func<bool> condition)
    {
        // The condition is checked before the first frame. The limit uses real time, because the
        // manual clock stands still here and would never reach it.
        for (long start = Stopwatch.GetTimestamp(); !condition(); Thread.Sleep(1))
        {
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 60, "Timed out. " + string.Join('\n', Lines));
            AsyncWWWManager.Update();
            Loop.Frame(0.01f);
        }
    }

    void Collect(LogType type, string message, string stack)
    {
        lock (Lines)
            Lines.Add((type, message));
    }
}

/// <summary>Only advances when the test calls <see cref="Advance"/>.</summary>
sealed class HandClock : TimeProvider
{
    long now = 1;

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => now;

    /// <summary>
    /// A tick is a millisecond, and smaller parts are cut off: 0.0015 s adds 1.
    /// </summary>
    public void Advance(double seconds) => now += (long)(seconds * 1000);
}
