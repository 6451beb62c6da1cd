/*
 * Plays two scripted games with the server's extensions off, which Play passes on as "--extensions
 * no". Each test sends its scripts through Play, then reads the exit code and the lines that the
 * `print` steps have written. The first one runs two clients, which wait for each other by images:
 * a `shot` in one script releases the `await` of the same name in the other. The second one runs a
 * single builder, and compares snapshots of the world over time and after joining again.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Session;

/// <summary>
/// Plays on a server that sends only the standard protocol and disconnects clients that use anything else. If a script fails here and not
/// on our own server, the client depends on an extension.
/// </summary>
public sealed class StandardProtocolTest : StageFixture
{
    /// <summary>
    /// xUnit creates a new instance for each test, so this is set before a test calls Play, which
    /// reads it when it builds the arguments.
    /// </summary>
    public StandardProtocolTest() => UsesExtensions = false;

    /// <summary>One adds a rule, that the first kill wins, and publishes the world. Two buys a booster, drives and dies twice.</summary>
    [Fact]
    public async Task Players_PlayPublishedWorldOnStandardServer_FinishRoundAndStartTheNext()
    {
        // Two joins only after `published`, because the world doesn't exist before, and gets hurt
        // only after `here`, when One is playing as well. The first death names no killer, and the
        // round goes on. The second one counts for One, who then reaches the kill limit of 1.
        // Boosts are printed before the first death and after it, to show that respawning has
        // removed them.
        var (code, output) = await Play("""
            join pitch-crown edit as One
            until playing
            haste 3
            create "Game Objective: Death match" 0 12 0
            set killLimit 1
            settle
            click "Publish the game"
            until text "OK"
            click "OK"
            until text "Successfully published"
            shot published
            join pitch-crown play as One
            until playing
            shot here
            until roundend
            print winner
            until round
            until alive
            leave
            """, """
            await published
            join pitch-crown play as Two
            until text "Play"
            until 0.5 s
            click "Boosters"
            until text "+10% Speed"
            until 0.3 s
            click "10"
            until text "Not now"
            until 1 s
            click "Buy"
            until text "Active"
            press Escape
            until playing
            print boosts
            await here
            stand 8 6.5 4 0           # beside the hovercraft
            until standing
            use
            until seated
            hold W 1
            print vehicle
            press E                   # gets out
            until 1 s
            hurt 200
            until dead
            respawn                   # gives up the booster
            until alive
            print boosts
            until 4.2 s               # protected until then
            hurt 200 by One
            until roundend
            print winner
            until round
            until alive
            leave
            """);
        // A refused message has to fail the test even if the script reaches its end, so the output
        // is searched in addition to the exit code. The whole output serves as the failure
        // message.
        Assert.True(code == 0 && !output.Contains("Not supported"), output);
        // One pattern for both kinds of line keeps them in the order of the script, so this also
        // checks that the boost was there before the ride and gone after the death. Only Two
        // prints these.
        Assert.Equal(["boosts +10% Speed", "vehicle HoverCraft", "boosts none"],
            Regex.Matches(output, @"boosts .*\w|vehicle \w+").Select(match => match.Value));
        // Each client prints the winner once, so two matches mean that both have seen the same
        // result.
        Assert.Equal(2, Regex.Count(output, "winner One 1"));
    }

    /// <summary>The server disconnects builders who tell it where they work. Everything here is done with the mouse and keys.</summary>
    [Fact]
    public async Task Builder_BuildsOnStandardServer_StaysConnected()
    {
        // Prints the world six times: with the lever and the hider, with the new model, after
        // linking the two, after grouping them, after deleting the group, and after joining again.
        // The cubes are printed twice, before the group is made and after joining again. `settle`
        // comes before each snapshot of the first session, because edits need time to arrive.
        var (code, output) = await Play("640x360", ["""
            join pitch-bare edit as One
            until playing
            haste 3
            stand 12 12 -16 0
            down MouseRight
            look 0 32
            up MouseRight
            create "Lever" 12 8 -7
            create "Cube Model Hider" 15 8 -4
            settle
            print world
            press N                   # a new model
            until text "Cubes of the new model"
            click "Medium"
            until inserting
            point 200 200
            until 0.4 s
            click
            until 0.5 s
            press Escape
            until 0.5 s
            settle
            print world
            point at UseLever output
            click
            until 0.3 s
            point at ModelToggle input
            click
            until 0.5 s
            settle
            print world
            repeat 4                  # in and out of the model
                point at CubeModel
                click
                press X
                until 2.2 s
                point at CubeModel
                until 0.5 s
                click
                until 0.5 s
                press Escape
                until 2 s
            settle
            print cubes
            point at ModelToggle
            click
            down LeftShift
            point at UseLever
            click
            up LeftShift
            press J
            until grouped
            settle
            print world
            press Delete
            click "Delete"
            until 0.5 s
            settle
            print world
            join pitch-bare edit as One
            until playing
            print world
            print cubes
            leave
            """]);
        Assert.True(code == 0 && !output.Contains("Not supported"), output);
        // Captures the number of objects and the word after it, which has to change when something
        // other than the number does.
        var worlds = Regex.Matches(output, @"world (\d+) objects, (\w+)");
        int[] things = [.. worlds.Select(match => int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture))];
        // Counts relative to the first snapshot, so the objects that the world starts with don't
        // matter. The model adds one, the link none, and the group another one. Deleting the group
        // takes away three, itself with lever and hider, which leads from 2 to -1.
        Assert.Equal([0, 1, 1, 2, -1, -1], things.Select(count => count - things[0]));
        // Both snapshots have the same number of objects, so only the word can tell that the link
        // was made.
        Assert.NotEqual(worlds[1].Value, worlds[2].Value);
        // The same number and word after joining again: the server has kept what the builder saw
        // last.
        Assert.Equal(worlds[4].Value, worlds[5].Value);
        var cubes = Regex.Matches(output, "cubes (.*)");
        // The model isn't part of the deleted group, so its cubes have to be the same before the
        // deletion and after joining again.
        Assert.Equal(cubes[0].Value, cubes[1].Value);
    }
}
