using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests;

/// <summary>Plays scripts in the real program, off screen.</summary>
public sealed class StageTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pavuro-stage").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public async Task A_script_opens_a_scene_uses_its_widgets_and_takes_pictures()
    {
        var (code, output) = await Play("""
            scene Widgets             # every widget there is
            until text "Leave this game?"
            click "Play"
            hold W+A 0.1
            shot widgets
            print objects
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Matches("objects [1-9]", output);
        Assert.True(new FileInfo(Path.Combine(folder, "widgets.png")).Length > 10_000);
    }

    [Fact]
    public async Task A_script_joins_the_game_on_a_server_of_its_own_and_walks()
    {
        var (code, output) = await Play("""
            join sample play as One
            until playing
            print joinstate
            until 1 s
            print position
            hold W 2
            print position
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("joinstate Playing", output);
        var places = Regex.Matches(output, @"position (\S+) (\S+) (\S+)").Select(place => float.Parse(place.Groups[3].Value, CultureInfo.InvariantCulture)).ToArray();
        Assert.True(places[1] > places[0] + 2, output);
    }

    [Fact]
    public async Task One_plays_by_a_click_and_Escape_stops_it()
    {
        var (code, output) = await Play("""
            join sample play as One
            until text "Play"
            until 1 s
            print position
            hold W 0.5
            print position
            click "Play"
            hold W 0.8
            print position
            press Escape
            until 0.5 s
            print position
            hold W 0.5
            print position
            leave
            """);
        Assert.True(code == 0, output);
        var places = Regex.Matches(output, "position .*").Select(place => place.Value).ToArray();
        Assert.Equal([true, false, false, true], places.Zip(places.Skip(1), (before, after) => before == after));
    }

    [Fact]
    public async Task Who_loses_the_connection_is_told_and_finds_back()
    {
        var (code, output) = await Play("""
            join sample play as One
            until playing
            tolerate "Client disconnected"
            unplug
            until text "The connection to the game was lost."
            click "Try again"
            until playing
            print players
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("players One", output);
    }

    [Fact]
    public async Task Two_players_see_each_other_come_walk_and_go()
    {
        var (code, output) = await Play("""
            join sample play as One
            until accompanied
            print players
            until playing
            stand 0 3 -122 180
            until together
            until apart
            until alone
            leave
            """, """
            join sample play as Two
            until accompanied
            until playing
            stand 0 3 -120 0
            until together
            until 1 s
            down W
            until apart
            until 1 s
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Matches("players (One, Two|Two, One)", output);
    }

    [Theory]
    [InlineData("scene Nowhere", "no scene \"Nowhere\"")]
    [InlineData("scene Widgets\ndance", "script.txt:2: there is no step \"dance\"")]
    [InlineData("scene Widgets\nclick \"Nobody says this\"", "nothing says that")]
    public async Task A_script_that_goes_wrong_fails_and_tells_where(string script, string message)
    {
        var (code, output) = await Play(script);
        Assert.Equal(1, code);
        Assert.Contains(message, output);
    }

    async Task<(int Code, string Output)> Play(params string[] scripts)
    {
        string[] files = [.. scripts.Select((_, i) => Path.Combine(folder, i == 0 ? "script.txt" : $"script{i + 1}.txt"))];
        for (int i = 0; i < files.Length; i++)
            File.WriteAllText(files[i], scripts[i]);
        string program = Path.Combine(AppContext.BaseDirectory, "pavuro.dll");
        var start = new ProcessStartInfo("dotnet", [program, "stage", "--size", "960x540", "--out", folder, .. files]) { RedirectStandardOutput = true, RedirectStandardError = true };
        using var process = Process.Start(start)!;
        var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        await process.WaitForExitAsync();
        return (process.ExitCode, await output + await errors);
    }
}
