/*
 * Checks that logging copes with floods of equal errors, a broken console and listeners that
 * throw. The constructor redirects the static Log.Sink into a list, and Dispose puts the usual one
 * back so that later tests aren't affected.
 */
namespace Pavuro.Engine.Tests;

public class LogTest : EngineTest
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this still gets the sink from
    /// before the redirection.
    /// </summary>
    readonly Action<LogType, string> usual = Log.Sink;
    readonly List<string> console = [];

    public LogTest() => Log.Sink = (_, line) => console.Add(line);

    public override void Dispose()
    {
        Log.Sink = usual;
        base.Dispose();
    }

    [Fact]
    public void Log_SameErrorRepeated_LimitsConsoleLines()
    {
        for (int i = 0; i < 500; i++)
            Log.Error("The same again");
        Log.Error("Something else");
        Assert.InRange(console.Count(line => line == "The same again"), 10, 100);
        Assert.Contains("Something else", console);
        // The limit concerns the console alone: all 500 repetitions and the other error are still
        // received.
        Assert.Equal(501, Errors.Count);
    }

    [Fact]
    public void Log_TerminalClosed_DoesNotThrow()
    {
        var error = Console.Error;
        Console.SetError(new ClosedTerminal());
        Log.Sink = usual;
        try
        {
            Log.Error("Nobody reads this");
        }
        finally
        {
            Console.SetError(error);
        }
        Assert.Single(Errors);
    }

    [Fact]
    public void Event_ListenerThrows_OthersAreNotified()
    {
        Action<bool> badFocus = _ => throw new InvalidOperationException("focus");
        Action<LogType, string, string> badLog = (_, _, _) => throw new InvalidOperationException("log");
        int heard = 0;
        Action<LogType, string, string> good = (_, _, _) => heard++;
        Input.FocusChanged += badFocus;
        Log.Received += badLog;
        Log.Received += good;
        try
        {
            Input.FeedFocus(false);
            Input.FeedFocus(true);
        }
        finally
        {
            Input.FocusChanged -= badFocus;
            Log.Received -= badLog;
            Log.Received -= good;
        }
        // Each focus change makes badFocus throw, and that error reaches good despite badLog: one
        // per change. The exception from badLog must not be announced to good as well, or the
        // count would be higher.
        Assert.Equal(2, heard);
    }

    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
