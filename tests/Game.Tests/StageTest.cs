/*
 * Tests how scripts are read, played and judged. Nearly all tests give short scripts to Play and
 * check the exit code, 0 for success and 1 for failure, together with the messages in the output.
 * Tests that need the same accounts and worlds in two runs set ServerFolder before the first one.
 * The test for signals starts the program as a process of its own instead, since a signal would
 * otherwise hit the test run.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;
using Pavuro.Content;
using Pavuro.Server;

namespace Pavuro.Game.Tests;

/// <summary>The program for scripts itself.</summary>
public sealed class StageTest : StageFixture
{
    [Fact]
    public async Task Script_OpensScene_ClicksWidgetsAndSavesImages()
    {
        // The blank line must not end the block of the outer `repeat`. In the outer `attempt`, the
        // inner one fails at its first step and skips `print cpu`, but the outer one goes on. Then
        // the first pass of `repeat` fails, which ends the loop and the outer `attempt` too.
        var (code, output) = await Play("""
            scene Widgets             # every widget there is
            until text "Leave this game?"
            click "Play"
            hold W+A 0.1
            shot widgets
            repeat 2
                print objects

                repeat 2
                    print errors
            attempt
                attempt
                    print nothing
                    print cpu
                repeat 2
                    print nothing
                print cpu
            print fps
            leave
            """);
        Assert.True(code == 0, output);
        // Two passes, each with a number of objects other than zero and two lines without errors.
        // `(?s)` lets the dots run across line breaks.
        Assert.Matches("(?s)(objects [1-9].*(errors 0.*){2}){2}", output);
        // Split returns one piece more than there are matches. Two failures are expected, one in
        // the inner `attempt` and one in the loop; a second pass of the loop would make it three.
        Assert.Equal(2, output.Split("unknown value").Length - 1);
        Assert.DoesNotContain("cpu ", output);
        Assert.Contains("fps ", output);
        // An image of a single color would compress to far less than this.
        Assert.True(new FileInfo(Path.Combine(Folder, "widgets.png")).Length > 10_000);
    }

    /// <summary>These scenes have no session, so components that need one have to be disabled.</summary>
    [Fact]
    public async Task TestScenes_WithoutSession_LogNoErrors()
    {
        // Joins all scenes into one script, two lines for each, so one client opens them in turn
        // and a single exit code covers them.
        var (code, output) = await Play(string.Concat(TestScenes.Names.Select(name => $"scene {name}\nuntil 0.2 s\n")));
        Assert.True(code == 0, output);
    }

    [Fact]
    public async Task ServerFolder_GivenAsOption_KeepsAccountsAndWorlds()
    {
        // Has to be set before the first call of Play, which otherwise passes no folder to the
        // server. It lies within Folder, so Dispose deletes it, too.
        ServerFolder = Path.Combine(Folder, "server");
        var (code, before) = await Play("""
            join showroom edit as One
            until playing
            create cube 3 8 5
            print world
            """);
        Assert.True(code == 0, before);
        (code, string after) = await Play("join showroom edit as One\nuntil playing\nprint world");
        Assert.True(code == 0, after);
        // The second script creates nothing, so it can only print the same world if the cube was
        // saved.
        Assert.Equal(World(before), World(after));

        static string World(string output) => output.Split('\n').Last(line => line.StartsWith("world "));
    }

    /// <summary>The terminal was closed, which sends its signal more than once, or the desktop session ends.</summary>
    [Fact]
    public async Task GameWithServer_TerminationSignals_EndsProperly()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows has no termination signal.");
        string program = Path.Combine(AppContext.BaseDirectory, "pavuro.dll");
        var start = new ProcessStartInfo("dotnet",
            [program, "--offscreen", "--size", "320x180", "--server", Folder]) { RedirectStandardOutput = true };
        using var process = Process.Start(start)!;
        string output = "";
        // Signals make sense only once the game runs. A null line means that the program has ended
        // too early, and the exception then shows what it had written.
        while (!output.Contains("joined"))
            output += await process.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException(output);
        // Reading starts before the signals, so that the program can't get stuck on a full pipe
        // while it ends.
        var rest = process.StandardOutput.ReadToEndAsync();
        // Uses the shell's built-in kill, because not every machine has a program for it.
        Process.Start("sh", ["-c", $"kill -HUP {process.Id}; kill -HUP {process.Id}; kill {process.Id}"]).WaitForExit();
        bool hasEnded = process.WaitForExit(TimeSpan.FromSeconds(20));
        // Without this, the output would stay open and the next `await` might never return.
        if (!hasEnded)
            process.Kill();
        output += await rest;
        // The order matters: ExitCode throws while the process is still running.
        Assert.True(hasEnded && process.ExitCode == 0, output);
        Assert.Contains("left", output);
    }

    [Fact]
    public async Task Script_AwaitsImageThatNobodySaves_FailsImmediately()
    {
        // In the first case, only the waiting script itself has the image, and later. In the
        // second, each image has its `shot` in the other script, but the first waits for `b` while
        // the second waits for `c`, which comes after `b`. In the third, `leave` ends the script
        // before its `shot`.
        foreach (string[] scripts in (string[][])[["await seen\nshot seen"], ["shot a\nawait b\nshot c", "await a\nawait c\nshot b"],
            ["await seen", "leave\nshot seen"]])
        {
            var (code, output) = await Play(scripts);
            Assert.Equal(1, code);
            Assert.Contains("no other script saves this image", output);
        }
    }

    /// <summary>The second script would wait forever.</summary>
    [Fact]
    public async Task Attempt_FailsBeforeAwaitedImage_SavesItAnyway()
    {
        // `print nothing` fails, so the rest of the `attempt` is skipped, including `print fps`.
        // The image is saved nevertheless and releases the second script. The time limit turns
        // endless waiting into a failure.
        var (code, output) = await Play("""
            scene Widgets
            attempt
                print nothing
                print fps
                repeat 2
                    shot seen
            """, """
            await seen
            print errors
            """).WaitAsync(TimeSpan.FromMinutes(2), TestContext.Current.CancellationToken);
        Assert.True(code == 0, output);
        Assert.Contains("errors 0", output);
        Assert.DoesNotContain("fps ", output);
        // The skipped `shot` stands in a loop of two, but its image is saved only once.
        Assert.Single(Regex.Matches(output, "seen.png"));
    }

    /// <summary>The player leaves, so the last step is never played.</summary>
    [Fact]
    public async Task Script_RoundNotWonOrGameLeft_ReportsFailure()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            attempt
                win 0.1
            press Escape
            click "Leave"
            click "Quit"
            until 20 s
            """);
        Assert.Equal(1, code);
        Assert.Contains("the round didn't end within 0.1 seconds", output);
        Assert.Contains("script.txt:8: the game ended before the script", output);
    }

    /// <summary>Otherwise, players would be dead for most of a long random game.</summary>
    [Fact]
    public async Task Wander_PlayerIsDead_PlaysOn()
    {
        var (code, output) = await Play("""
            join pitch-bare play as One
            until playing
            hurt 300
            until dead
            wander 5
            until alive
            """);
        Assert.True(code == 0, output);
    }

    /// <summary>The player wins without noticing that the server can't save that.</summary>
    [Fact]
    public async Task Script_ServerLogsException_Fails()
    {
        ServerFolder = Path.Combine(Folder, "server");
        // This run creates the database with its tables, which the trigger below needs.
        var (code, output) = await Play("join pitch-flag play as One\nuntil steering");
        Assert.True(code == 0, output);
        using (var accounts = new Database(Path.Combine(ServerFolder, "server.db")))
        {
            // From now on, SQLite aborts each insertion into this table, so saving progress throws
            // in the server.
            accounts.Execute("CREATE TRIGGER fault BEFORE INSERT ON progress BEGIN SELECT RAISE(ABORT, 'fault'); END");
            accounts.Commit();
        }
        (code, output) = await Play("join pitch-flag play as One\nuntil playing\nstand 0 6.2 12 0\nuntil roundend");
        // The client reaches the end of the round, so the failure has to come from the server's
        // log.
        Assert.Equal(1, code);
        Assert.Contains("The server has logged an exception", output);
    }

    [Theory]
    [InlineData("scene Nowhere", "no scene \"Nowhere\"")]
    [InlineData("scene Widgets\ndance", "script.txt:2: there is no step \"dance\"")]
    [InlineData("scene Widgets\nclick \"Nobody says this\"", "there is no such text")]
    [InlineData("scene Widgets\nuntil soon s", "script.txt:2: until soon s")]
    public async Task Script_StepFails_ReportsLine(string script, string message)
    {
        // The cases fail at different stages: a missing scene, an unknown step, a text that isn't
        // on screen, and a duration that isn't a number.
        var (code, output) = await Play(script);
        Assert.Equal(1, code);
        Assert.Contains(message, output);
    }
}
