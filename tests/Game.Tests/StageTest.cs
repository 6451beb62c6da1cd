using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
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

    /// <summary>In the playground: up with a lift, up the stairs, on over the ice, high off the springs, into the pool and off the world.</summary>
    [Fact]
    public async Task A_player_rides_climbs_slides_bounces_swims_and_falls()
    {
        var (code, output) = await Play("""
            scene Playground
            down W                    # the lift waits for nobody
            press 7
            until 0.8 s
            up W
            until 1 s
            print position
            press 3
            hold W 2
            print position
            press 4
            hold W 1.2
            print position
            until 0.6 s
            print position
            stand 20 0.1 -24 180
            down W+Space
            until 0.8 s
            print position            # once of these times in the air
            until 0.2 s
            print position
            until 0.2 s
            print position
            up W+Space
            stand 36 0.1 -16 180
            hold W 1.1
            until 0.4 s
            print position
            stand 0 0.1 47 0
            hold W 0.9
            until standing            # where he began
            print position
            leave
            """);
        Assert.True(code == 0, output);
        var places = Positions(output);
        var (lift, stairs, ice, further, pool, anew) = (places[0], places[1], places[2], places[3], places[7], places[8]);
        Assert.True(lift.Y > 1, output);
        Assert.Equal(3, stairs.Y, 0.1f);
        Assert.True(further.Z < ice.Z - 3, output);
        Assert.True(places[4..7].Max(place => place.Y) > 1, output);
        Assert.True(pool.Y < -1, output);
        Assert.Equal(-6, anew.Z, 0.1f);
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
        var places = Positions(output);
        Assert.True(places[1].Z > places[0].Z + 2, output);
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
        var places = Positions(output);
        Assert.Equal([false, true, true, false], places.Zip(places.Skip(1), (before, after) => Vector3.Distance(before, after) > 0.05f));
    }

    [Fact]
    public async Task Who_dies_gets_up_again_where_he_stood_or_starts_anew_where_nothing_hurts_him()
    {
        var (code, output) = await Play("""
            join sample play as One
            until playing
            until standing
            hold W 0.8
            until 0.3 s
            hurt 200
            until text "Go on here"
            print mode
            click "Go on here"
            until text "Click to go on"
            click "Click to go on"
            until alive
            print position
            hurt 200
            until text "Start anew"
            click "Start anew"
            until text "Respawn"
            click "Respawn"
            until alive
            print modifiers
            until 0.3 s
            print windows
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Matches("mode Revive", output);
        Assert.Matches("modifiers .*SpawnProtection", output);
        Assert.Matches("windows StackBottom, Play\r?\n", output);
        Assert.True(Positions(output)[0].Z > -134, output);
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
            print notices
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
        Assert.Matches("notices Player(Joined|Left) \"Two ", output);
    }

    /// <summary>One pulls a lever, and the machine behind it does the same for both.</summary>
    [Fact]
    public async Task Two_players_see_the_same_machines_at_work()
    {
        var (code, output) = await Play("""
            join showroom play as One
            until playing
            stand -15 2.2 158.5 0
            until together
            print logic
            use
            until 3 s
            print logic
            leave
            """, """
            join showroom play as Two
            until playing
            print logic               # remembers all seconds from here on
            stand -16 2.2 157.5 0
            until alone
            print logic
            leave
            """);
        Assert.True(code == 0, output);
        var states = Regex.Matches(output, @"(\d+ objects at \d+ ms): (\w+)").GroupBy(found => found.Groups[1].Value, found => found.Groups[2].Value).ToArray();
        Assert.InRange(states.Count(state => state.Count() == 2), 3, int.MaxValue);
        Assert.All(states, state => Assert.Single(state.Distinct()));
    }

    /// <summary>One gathers coins, buys the other team's flag, and both read who has won. Then they play on.</summary>
    [Fact]
    public async Task A_round_is_won_and_the_next_begins()
    {
        string[] coins = ["14 6.2 26", "16 6.2 -6", "24 6.2 -24", "28 6.2 22", "44 6.2 38", "46 6.2 -38", "60 6.2 40"];
        var (code, output) = await Play($"""
            join arena play as One
            until playing
            until accompanied
            team Blue
            until alive
            until 0.5 s
            {string.Concat(coins.Select(place => $"stand {place} 0\nuntil 0.6 s\n"))}
            stand 57.5 11.2 0 90
            until 0.6 s
            use
            until text "Winner: Storm"
            leave
            """, """
            join arena play as Two
            until playing
            team Red
            until text "Winner: Storm"
            print winner
            until round
            until alive
            print scores
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Matches(@"winner Winner: Storm \d\d:\d\d", output);
        Assert.Matches("scores Flag: .*Kill: .*Two 0, Blue 0, Red 0", output);
    }

    /// <summary>Changes in the middle of a round, dies, and changes again: who stands beside him sees the one that he is, and no other.</summary>
    [Fact]
    public async Task Players_change_what_they_are_and_leave_nothing_behind()
    {
        var (code, output) = await Play("""
            join arena play as One
            until playing
            until accompanied
            role SuperSpeed
            until 0.5 s
            print health
            role EndlessAmmo
            until 0.5 s
            hurt 500
            until dead
            until 0.5 s
            role 3
            until alive
            print health
            until 1 s
            print figures
            print modifiers
            role 1
            until 1 s
            print figures
            print role
            leave
            """, """
            join arena play as Two
            until playing
            role CanWallJumpAnySurface
            until accompanied
            until alone
            print figures
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Equal(["70", "160"], Regex.Matches(output, @"health (\d+)").Select(told => told.Groups[1].Value));
        // Everybody keeps the one that he is without a role.
        Assert.Equal(["4", "3", "2"], Regex.Matches(output, @"figures (\d+)").Select(told => told.Groups[1].Value));
        Assert.Contains("role 1: as everybody", output);
    }

    /// <summary>Each on a pitch of its own: one finds the stars, the other dies, one beats the oculus, and one brings the crown home to get at the star.</summary>
    [Fact]
    public async Task Rounds_are_won_by_stars_kills_oculi_and_deliveries()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            until accompanied
            stand -8 6.2 12 0
            until 0.3 s
            stand 0 6.2 12 0
            until 0.3 s
            stand 8 6.2 12 0
            until roundend
            join pitch-kills play as One
            until playing
            team Red
            until roundend
            join pitch-oculi play as One
            until playing
            until accompanied
            take CenterGun
            stand 0 6.2 -12 0
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            face AdvancedGhost
            fire 0.7
            join pitch-crown play as One
            until playing
            until accompanied
            until 1 s
            stand -8 6.2 12 0
            until holding
            print item
            stand 8 6.2 12 0
            until emptyhanded
            print item
            stand 0 6.2 -12 0
            until roundend
            until 1 s
            leave
            """, """
            join pitch-stars play as Two
            until playing
            until roundend
            print winner
            join pitch-kills play as Two
            until playing
            until accompanied
            team Blue
            until 1 s
            hurt 200 by One
            until roundend
            print winner
            join pitch-oculi play as Two
            until playing
            until roundend
            print winner
            join pitch-crown play as Two
            until playing
            until roundend
            print winner
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Equal(["One 3", "Winner: Red Team 1", "One 1", "One 1"], Regex.Matches(output, "winner (.*?)\r?\n").Select(found => found.Groups[1].Value));
        Assert.True(Regex.IsMatch(output, "item CollectTheItemCollectable(.|\n)*item Hand"), output);
    }

    /// <summary>With clicks and keys alone.</summary>
    [Fact]
    public async Task A_builder_shapes_a_model_and_whoever_comes_next_finds_it()
    {
        var (code, output) = await Play("""
            join showroom edit as One
            until playing
            press MouseRight          # the click that brings the window to the front
            create cube 0 6 -20
            stand 2 5 -25 340
            until 0.2 s
            point at CubeModel
            press MouseLeft
            print selection
            press X                   # edits the model
            until 2.2 s
            point at CubeModel
            until 0.5 s
            press MouseLeft           # adds a cube
            until 0.5 s
            press 2
            print tool
            press Escape
            until 0.3 s
            print tool
            print cubes
            join showroom edit as Two
            until playing
            print cubes
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("selection CubeModel", output);
        Assert.Contains("tool DeleteCubes on CubeModel", output);
        Assert.Contains("tool DeleteCubes on CubeModelPrototypeTerrain", output);
        var cubes = Regex.Matches(output, "cubes (.*)");
        Assert.Equal(cubes[0].Value, cubes[1].Value);
    }

    /// <summary>A link is made and deleted by keys alone. Whose team has gone since he last tried his world out is asked for another.</summary>
    [Fact]
    public async Task A_builder_links_by_keys_and_chooses_again_when_his_team_is_gone()
    {
        var (code, output) = await Play("640x360", ["""
            join garden edit as One
            until playing
            press MouseRight          # the click that brings the window to the front
            create "Lever" 3 8 5
            create "Cube Model Hider" 6 8 8
            stand 4 10 -4 0
            look 0 15
            until 1 s
            press Z
            print world
            press M
            until 0.3 s
            press Down 6
            press Return
            until 0.3 s
            press Return
            until 0.5 s
            print world
            press M
            until 0.3 s
            press Down 6
            press Return
            until 0.3 s
            press Return
            until 0.5 s
            print world
            press Escape
            create "Green Team Spawn Point" 4 8 6
            press P
            until standing
            team Green
            until 1 s
            press P
            until 1 s
            delete
            until 1 s
            press P
            until text "Play"
            click "Play"
            until text "Red"
            click "Red"
            until standing
            print team
            leave
            """]);
        Assert.True(code == 0, output);
        string[] worlds = [.. Regex.Matches(output, "world 7 objects, (.*)").Select(match => match.Groups[1].Value)];
        Assert.True(worlds is [var before, var linked, var after] && before != linked && before == after, output);
        Assert.Contains("team Red", output);
    }

    /// <summary>Two teams, a lever that opens a door, two weapons behind it, and one kill that wins. With clicks and keys alone.</summary>
    [Fact]
    public async Task A_newcomer_builds_a_game_tries_it_out_publishes_it_and_wins_it_against_another()
    {
        var (code, output) = await Play("640x360", [$"""
            join garden edit as One
            until playing
            press MouseRight          # the click that brings the window to the front
            down MouseRight
            look 90 0
            up MouseRight
            point at SpawnPointRed    # the second team shall start elsewhere
            click
            press Delete
            down MouseRight
            look -90 30
            up MouseRight
            {Place("Logic", "Red Team Spawn Point", "320 48")}
            {Place("Pickups", "Revolver", "320 120")}
            {Place("Pickups", "Machine Gun", "450 120")}
            press G                   # from here on in whole metres
            {Place("Cube Models", "Door", "320 200")}
            {Place("Logic", "Lever", "250 250")}
            {Place("Logic", "Cube Model Hider", "470 260")}
            point at Lever output
            click
            until 0.3 s
            point at ModelToggle input
            click
            until 0.3 s
            point at ModelToggle object
            click
            until 0.3 s
            point at CubeModel
            click
            until 0.3 s
            point at Lever
            click right
            click "Settings"
            until text "On at the start"
            click "On at the start"
            press Escape
            {Place("Logic", "Game Objective: Death match", "560 180")}
            point at KillLimit
            click right
            click "Settings"
            until text "Kills to win"
            click "5"
            press Backspace
            type 1
            press Return
            press Escape
            press P                   # tries it out
            until text "Back to building"
            until standing
            hold W 2
            print position            # before the door
            press E
            until 1.5 s
            hold W 0.6
            print position            # behind it
            press P
            until 1 s
            point 495 342             # publishes it
            click
            until text "OK"
            click "OK"
            until text "Successfully published planet"
            join garden play as One
            until playing
            shot open
            await here
            hold W 2
            press E
            until 1.5 s
            hold W 0.6
            until 0.5 s
            {string.Concat(Enumerable.Repeat("click\nuntil 0.5 s\n", 12))}
            until text "Winner"
            print winner
            leave
            """, """
            await open
            join garden play as Two
            until playing
            until standing
            shot here
            until text "Winner"
            print winner
            leave
            """]);
        Assert.True(code == 0, output);
        var places = Positions(output);
        Assert.True(places[0].Z < 3 && places[1].Z > 4, output);
        Assert.Equal(2, Regex.Count(output, "winner Winner: Blue Team 1"));

        static string Place(string tab, string item, string place) => $"""
            press I
            until text "{tab}"
            click "{tab}"
            until text "{item}"
            click "{item}"
            until inserting
            point {place}
            until 0.4 s
            click
            until 0.2 s
            """;
    }

    [Fact]
    public async Task Who_plays_to_win_runs_to_all_the_stars()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            win 20
            print winner
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("winner One 3", output);
    }

    [Fact]
    public async Task What_befalls_a_player_is_heard_unless_he_has_turned_the_sound_off()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            press Escape
            click "Sound"
            until 0.3 s
            record silent
            hurt 10
            until 0.5 s
            record heard
            click "Sound"
            press Escape
            stand 8 6.2 12 0          # where a star floats
            until 0.7 s
            hurt 30
            look 0 20
            explode
            hurt 300
            until dead
            until 0.5 s
            leave
            """);
        Assert.True(code == 0, output);
        string heard = File.ReadAllText(Path.Combine(folder, "heard.txt"));
        Assert.All(["world/star", "player/hurt", "world/explosion", "player/death"], sound => Assert.Contains(sound, heard));
        Assert.True(Loudest("heard") > 0.1f, heard);
        Assert.Equal(0, Loudest("silent"), 0.001f);

        float Loudest(string name) => MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(Path.Combine(folder, name + ".wav")).AsSpan(44)).ToArray().Max(MathF.Abs);
    }

    /// <summary>As at the end of the session at the machine, or by Ctrl+C.</summary>
    [Fact]
    public async Task The_game_with_its_server_ends_when_the_system_asks_it_to()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There is no such request from outside.");
        string program = Path.Combine(AppContext.BaseDirectory, "pavuro.dll");
        var start = new ProcessStartInfo("dotnet", [program, "--offscreen", "--size", "320x180", "--server", folder]) { RedirectStandardOutput = true };
        using var process = Process.Start(start)!;
        string output = "";
        while (!output.Contains("joined"))
            output += await process.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException(output);
        var rest = process.StandardOutput.ReadToEndAsync();
        Process.Start("kill", [process.Id.ToString()]).WaitForExit();
        bool hasEnded = process.WaitForExit(TimeSpan.FromSeconds(20));
        if (!hasEnded)
            process.Kill();
        output += await rest;
        Assert.True(hasEnded && process.ExitCode == 0, output);
        Assert.Contains("left", output);
    }

    [Theory]
    [InlineData("scene Nowhere", "no scene \"Nowhere\"")]
    [InlineData("scene Widgets\ndance", "script.txt:2: there is no step \"dance\"")]
    [InlineData("scene Widgets\nclick \"Nobody says this\"", "nothing says that")]
    [InlineData("scene Widgets\nuntil soon s", "script.txt:2: until soon s")]
    public async Task A_script_that_goes_wrong_fails_and_tells_where(string script, string message)
    {
        var (code, output) = await Play(script);
        Assert.Equal(1, code);
        Assert.Contains(message, output);
    }

    static Vector3[] Positions(string output) =>
    [
        .. Regex.Matches(output, @"position (\S+) (\S+) (\S+)").Select(found => new Vector3(Number(found, 1), Number(found, 2), Number(found, 3))),
    ];

    static float Number(Match found, int group) => float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture);

    Task<(int Code, string Output)> Play(params string[] scripts) => Play("240x135", scripts);

    async Task<(int Code, string Output)> Play(string size, string[] scripts)
    {
        string[] files = [.. scripts.Select((_, i) => Path.Combine(folder, i == 0 ? "script.txt" : $"script{i + 1}.txt"))];
        for (int i = 0; i < files.Length; i++)
            File.WriteAllText(files[i], scripts[i]);
        string program = Path.Combine(AppContext.BaseDirectory, "pavuro.dll");
        var start = new ProcessStartInfo("dotnet", [program, "stage", "--size", size, "--out", folder, .. files]) { RedirectStandardOutput = true, RedirectStandardError = true };
        using var process = Process.Start(start)!;
        var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        await process.WaitForExitAsync();
        return (process.ExitCode, await output + await errors);
    }
}
