/*
 * Leads a player through lobby, choice of team and class, play, pause and death, and checks what
 * each transition changes. Every test runs one script and reads its `print` lines in order:
 * positions, scenery, windows or cameras. The order of the prints is therefore part of each
 * expectation.
 */
using System.Numerics;
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Flow;

/// <summary>The transitions between lobby, play and death.</summary>
public sealed class PlayTest : StageFixture
{
    [Fact]
    public async Task Lobby_ClickAndEscape_StartsAndPausesPlay()
    {
        // W is held in the lobby, in play and after Escape, with the position printed around each
        // attempt.
        var (code, output) = await Play("""
            join sample play as One
            until text "Play"
            until 1 s
            print position
            hold W 0.5
            print position
            click "Play"
            until text "FIND ALL THE STARS!"
            click "Let's go"
            until playing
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
        // Five positions give four comparisons, and more than 0.05 counts as movement. W does
        // nothing in the lobby, moves the player in play, and does nothing again after Escape. The
        // third value is true because the position half a second after Escape differs from the
        // last one in play.
        Assert.Equal([false, true, true, false], places.Zip(places.Skip(1), (before, after) => Vector3.Distance(before, after) > 0.05f));
    }

    /// <summary>The world is only rendered for players who are in it, and then immediately completely.</summary>
    [Fact]
    public async Task ScreensBeforePlay_PlayerGoesBack_ShowOnlySky()
    {
        var (code, output) = await Play("""
            join arena play as One
            until text "Play"
            until 1 s
            print scenery
            press Return
            until text "Choose your team"
            print scenery
            click "Ember"
            until text "Choose your class"
            until 1 s
            press Return
            until text "All-rounder"
            print scenery
            until 1 s
            press Return
            until playing
            print scenery
            press Escape
            until text "Change team"
            print scenery
            click "Change team"
            until text "Choose your team"
            print scenery
            press Escape
            until text "Continue"
            print scenery
            press Escape
            until playing
            print scenery
            print team
            leave
            """);
        Assert.True(code == 0, output);
        // In order: lobby, teams, classes, play, pause, teams again, lobby after Escape, play. The
        // pause menu still shows the world, and only "Change team" takes it away.
        Assert.Equal(["AvatarLobbyFocus", "SkyBoxOnly", "SkyBoxOnly", "Default", "Default", "SkyBoxOnly", "AvatarLobbyFocus", "Default"],
            Regex.Matches(output, @"scenery (\w+)").Select(static match => match.Groups[1].Value));
        // Leaving the second choice of team with Escape keeps the team chosen first.
        Assert.Contains("team Red", output);
    }

    [Fact]
    public async Task DeadPlayer_ChoosesReviveOrRespawn_ContinuesThereOrAtStart()
    {
        // The player dies twice. The first time he continues on the spot, the second time he
        // declines and respawns. The wait of 4.2 s is needed because the second damage would
        // otherwise have no effect.
        var (code, output) = await Play("""
            join sample play as One
            until playing
            haste 3
            until standing
            hold W 0.8
            until 0.3 s
            hurt 200
            until text "Continue here"
            until 0.5 s               # the buttons ignore earlier clicks
            print mode
            click "Continue here"
            until alive
            print position
            until 4.2 s               # until then, the player can't be hurt
            hurt 200
            until text "Not now"
            until 0.5 s
            click "Not now"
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
        // The line break in the pattern ensures that no further window is listed after Play, such
        // as one left over from the death.
        Assert.Matches("windows StackBottom, Play\r?\n", output);
        // The only position printed is the one after "Continue here". It must lie beyond the
        // start, where the walk had led.
        Assert.True(Positions(output)[0].Z > -134, output);
    }

    [Fact]
    public async Task Weapon_RemovedWhileMenuIsOpen_SwitchesToThirdPerson()
    {
        // The weapon is lost while the menu is open, so the camera to return to has to be chosen
        // anew when the menu closes.
        var (code, output) = await Play("""
            join showroom play as One
            until playing
            haste 3
            take Shotgun
            until 0.5 s
            print camera
            press Escape
            until 0.5 s
            print camera
            affect Shrunken
            until emptyhanded
            press Escape
            until 0.5 s
            print camera
            leave
            """);
        Assert.True(code == 0, output);
        // Unlike a dot, [^§] also matches line breaks, so the pattern checks the order of the
        // three cameras across lines.
        Assert.Matches("camera FirstPersonCamera[^§]*camera LobbyState[^§]*camera ThirdPerson", output);
    }
}
