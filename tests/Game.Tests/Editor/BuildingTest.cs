/*
 * Plays builders who edit worlds, from the first cube to a published game. Each test passes
 * scripts to Play, which returns an exit code and the output. The `print` commands in a script
 * write lines such as "cubes ..." or "world 12 objects", which the test picks out with regular
 * expressions and compares in the order of printing. So a `print` that is added or removed shifts
 * the indexes used below. Positions in the window fit the size of 640x360 and the view that the
 * script has set up.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Editor;

/// <summary>Builders at work, only with clicks and keys.</summary>
public sealed class BuildingTest : StageFixture
{
    /// <summary>Objects that are discarded while they are being placed leave nothing behind.</summary>
    [Fact]
    public async Task Newcomer_BuildsAndPlacesObject_WorldHasWhatWasPlaced()
    {
        // The world is printed four times: before anything is placed, after a placement that
        // Escape has discarded, after a completed one, and after a copy that was made and deleted
        // again.
        var (code, output) = await Play("640x360", ["""
            join garden edit as One
            until playing
            haste 3
            print cubes
            point 320 180
            click
            until 0.3 s
            print cubes
            print position
            hold E 1
            until 1 s
            print position
            press I
            until 0.5 s
            press I                   # the key that has opened it
            until 0.5 s
            print windows
            print world
            press I
            until 0.5 s
            press Down 2              # past the tabs
            press Return
            until inserting
            until 0.3 s
            press Escape
            until 0.5 s
            settle
            print world
            press I
            until 0.5 s
            press Down 2
            press Return
            until inserting
            until 0.5 s
            click
            until 0.5 s
            click
            until 0.3 s
            print selection
            print world
            press Q                   # a copy
            settle
            until 0.5 s
            press Delete
            until 0.5 s
            settle
            print world
            leave
            """]);
        Assert.True(code == 0, output);
        var cubes = Regex.Matches(output, "cubes (.*)");
        // The click in the middle of the window has built something between the two prints.
        Assert.NotEqual(cubes[0].Value, cubes[1].Value);
        var places = Positions(output);
        // Holding E for a second lifts the builder by 2 to 20.
        Assert.InRange(places[1].Y - places[0].Y, 2, 20);
        Assert.Contains("windows StackBottom, TerrainTools", output);
        Assert.DoesNotContain("Inventory", output);
        Assert.Contains("selection CubeModel", output);
        int[] things = Things(output);
        // With 12 objects at first, this expects 12, 12, 13, 13: neither the discarded object nor
        // the deleted copy may count.
        Assert.Equal([things[0], things[0], things[0] + 1, things[0] + 1], things);
    }

    /// <summary>
    /// The template for new worlds invites builders to complete it: three clicks close the bridge, and the path leads on into the wind.
    /// </summary>
    [Fact]
    public async Task NewWorld_BridgeGapClosed_CanBeCrossed()
    {
        // The three points lie below each other in the window, and each click adds a cube to the
        // bridge. W then stays down for 9 s of the playtest, so the walk leads over the closed gap
        // and beyond it.
        var (code, output) = await Play("640x360", ["""
            join garden edit as One
            until playing
            haste 3
            until 0.5 s
            point 329 187
            until 0.3 s
            click
            until 0.3 s
            point 328 202
            until 0.3 s
            click
            until 0.3 s
            point 328 216
            until 0.3 s
            click
            until 0.3 s
            press P
            until standing
            down W
            until 9 s
            print position
            leave
            """]);
        Assert.True(code == 0, output);
        // The height shows that the player hasn't fallen, and Z that he has got across.
        Assert.True(Positions(output)[0] is { Y: > 5, Z: > 20 }, output);
    }

    /// <summary>Only with clicks and keys.</summary>
    [Fact]
    public async Task Model_ShapedByBuilder_IsVisibleToLaterBuilders()
    {
        // One adds a cube to a model. Then the same script joins again as Two, whose count of
        // cubes comes from the world as it is loaded anew.
        var (code, output) = await Play("""
            join showroom edit as One
            until playing
            haste 3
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
        // Escape leaves the model but keeps the chosen tool, which works on the terrain again.
        Assert.Contains("tool DeleteCubes on CubeModelPrototypeTerrain", output);
        var cubes = Regex.Matches(output, "cubes (.*)");
        // One's count after editing must equal the count that Two gets after joining.
        Assert.Equal(cubes[0].Value, cubes[1].Value);
    }

    [Fact]
    public async Task Playtest_TeamWasDeleted_AsksForAnotherTeam()
    {
        // The first playtest puts the builder into team Green. Back in the editor, the spawn point
        // of that team is deleted, so the second playtest can't use the earlier choice and has to
        // lead through "Play" to the teams that are left.
        var (code, output) = await Play("640x360", ["""
            join pitch-bare edit as One
            until playing
            haste 3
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
        Assert.Contains("team Red", output);
    }

    /// <summary>Parts of other objects stay in place, and no empty group remains.</summary>
    [Fact]
    public async Task Group_BuilderDiedInPlaytest_CanStillBeEdited()
    {
        // Creates a cube model, a lever and a teleporter, and groups the first two. A second
        // attempt joins the teleporter with a part of that group and must be refused. At the end
        // the builder dies in a playtest and returns to the editor while the game still asks
        // whether to get back up.
        var (code, output) = await Play("640x360", ["""
            join pitch-bare edit as One
            until playing
            haste 3
            stand 12 12 -16 0
            down MouseRight
            look 0 32
            up MouseRight
            create cube 8 8 -7
            create "Lever" 12 8 -7
            create "Teleporter" 15 8 -4
            until 0.5 s
            settle
            print world
            point at CubeModel
            click
            down LeftShift
            point at UseLever
            click
            print world
            drag 500 260 540 270      # beside them: they stay
            up LeftShift
            until 0.5 s
            print world
            until text "group them"
            press J
            until grouped
            print selection
            print world
            point at Teleporter
            click
            down LeftShift
            point at CubeModel
            click
            up LeftShift
            press J
            until text "These can't be grouped."
            until 0.5 s
            settle
            print world
            press P
            until standing
            until 1 s
            hurt 200
            until text "Get back up?"
            press P
            until 1 s
            print tool
            leave
            """]);
        Assert.True(code == 0, output);
        Assert.Contains("selection Group", output);
        string[] worlds = [.. Regex.Matches(output, "world (.*)").Select(match => match.Groups[1].Value)];
        Assert.Equal(worlds[1], worlds[2]);
        int[] things = Things(output);
        // The group itself is one more object: 12 becomes 13. The refused attempt must leave it at
        // 13, since a group created too early would make 14.
        Assert.Equal([things[0], things[0], things[0], things[0] + 1, things[0] + 1], things);
        // Printed after the death and the return, so the tools for building are available again.
        Assert.Contains("tool EditCubes", output);
    }

    /// <summary>
    /// Looking around selects nothing. Clicks beside the tools don't ask the builder to leave, and those between them build nothing.
    /// </summary>
    [Fact]
    public async Task Selection_ToolChosen_IsReleased()
    {
        // Three things are printed repeatedly and checked by their order: the selection after a
        // click, after choosing a tool and after looking around, and the cubes before, between and
        // after the last clicks.
        var (code, output) = await Play("640x360", ["""
            join pitch-bare edit as One
            until playing
            haste 3
            stand 12 12 -16 0
            down MouseRight
            look 0 32
            up MouseRight
            create cube 8 8 -7
            until 0.5 s
            click 124 341             # between two tools
            until 0.5 s
            print windows
            point at CubeModel
            click
            until 0.3 s
            print selection
            press 2
            until 0.3 s
            print selection
            print tool
            point at CubeModel
            until 0.3 s
            down MouseRight
            look 20 0
            look -20 0                # back to where he pressed
            up MouseRight
            until 0.3 s
            print selection
            press 1
            print cubes
            click 189 341             # between two groups of tools
            down LeftShift            # selects several things: he has missed the first
            click 320 250
            up LeftShift
            until 0.3 s
            print cubes
            click 320 250
            until 0.3 s
            print cubes
            leave
            """]);
        Assert.True(code == 0, output);
        // An empty selection may be printed without a space after the word, so the space is
        // optional. Trim also removes a carriage return.
        string[] held = [.. Regex.Matches(output, "selection ?(.*)").Select(match => match.Groups[1].Value.Trim())];
        // The click selects the model and pressing 2 releases it. Turning the view with the right
        // button, which ends where it began, must not count as a click on the model.
        Assert.True(held is ["CubeModel", "", ""], output);
        string[] cubes = [.. Regex.Matches(output, "cubes (.*)").Select(match => match.Groups[1].Value)];
        // The click between the tools and the one with Shift held build nothing. The next click at
        // the same point without Shift does, which proves that the point itself can be built on.
        Assert.True(cubes is [var before, var missed, var built] && missed == before && built != before, output);
        // A click beside the tools must not open the window that asks whether to leave.
        Assert.DoesNotContain("Question", output);
        Assert.Contains("tool DeleteCubes", output);
    }

    /// <summary>Two teams, a lever that opens a door, two weapons behind it, and one kill that wins. Only with clicks and keys.</summary>
    [Fact]
    public async Task NewBuilder_CreatesPlaytestsAndPublishesGame_WinsAgainstPlayer()
    {
        // The lever's output is wired to the input of the hider, and the hider's object to the
        // door. One tries this out, publishes the world and joins it as a player. "open" lets Two
        // join only after the publication, and "here" holds One back until Two stands in the
        // world. The limit of kills is changed from 5 to 1, so that one kill ends the game. The
        // repeated clicks are 12 shots, half a second apart.
        var (code, output) = await Play("640x360", [$"""
            join pitch-bare edit as One
            until playing
            haste 3
            stand -12 6 0 0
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
            press G                   # from here on in whole meters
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
            until text "Door, "       # where the wire would lead
            click
            until 0.3 s
            point at Lever
            click right
            click "Settings"
            until text "Starts switched on"
            click "Starts switched on"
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
            click "Publish the game"
            until text "OK"
            click "OK"
            until text "Successfully published planet"
            join pitch-bare play as One
            until playing
            haste 1
            shot open
            await here
            hold W 2
            press E
            until 1.5 s
            hold W 0.6
            until 0.5 s
            {string.Concat(Enumerable.Repeat("click\nuntil 0.5 s\n", 12))}
            until text "Winner: Blue Team"
            print winner
            leave
            """, """
            await open
            join pitch-bare play as Two
            until playing
            until standing
            shot here
            until text "Winner: Blue Team"
            print winner
            leave
            """]);
        Assert.True(code == 0, output);
        var places = Positions(output);
        // The door lies between Z 3 and 4. The first walk must end before it, and the second,
        // after the lever was used, behind it.
        Assert.True(places[0].Z < 3 && places[1].Z > 4, output);
        // Both players print the winner, so the result must have reached each of them.
        Assert.Equal(2, Regex.Count(output, "winner Winner: Blue Team 1"));

        // Returns the script lines that fetch an item from the inventory and place it. Each click
        // on a label waits until that label is visible. Place("Logic", "Lever", "250 250") opens
        // the tab Logic, chooses Lever, and clicks at 250 250 once the object is being inserted.
        // The place is a point in the window, so the view has to be set before the call, and G
        // affects only the calls after it.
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

    /// <summary>The number of objects at each query of the script.</summary>
    static int[] Things(string output) =>
        [.. Regex.Matches(output, @"world (\d+) objects").Select(match => int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture))];
}
