/*
 * Follows the hints for building, slopes, playing and avatar painting as a player who joins with
 * the word new. The scripts wait for a hint by its text or its name, do what it asks, and can only
 * go on when the next one appears, so most of the checking happens inside the scripts. The
 * assertions afterwards cover what waiting can't show: that hints stay away, and how much XP was
 * paid. Tests that click on fixed points pass 640x360 to Play, and their coordinates only fit that
 * size.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Hints;

/// <summary>New players who follow the game's hints.</summary>
public sealed class HintsTest : StageFixture
{
    /// <summary>
    /// Goes through the whole chain once, from looking around to the skipped cube model, and then
    /// joins the same world again, where none of it may come back.
    /// </summary>
    [Fact]
    public async Task BuildingHints_PlayerFollowsThem_AppearOnce()
    {
        // The number of clicks follows the numbers in the hints. Five clicks add to the cube that
        // was shaped before, which makes the 6 cubes asked for. Three clicks paint 3 cubes, and
        // the last two of these points are used again to take 2 cubes away. The points depend on
        // the view and on the cubes built so far, so a change to an early step moves the targets
        // of later ones. The short waits before most clicks give a new hint time to settle.
        var (code, output) = await Play("640x360", ["""
            join garden edit as One new
            until playing
            haste 4
            until text "Hold the right mouse button and look around."
            down MouseRight
            look 30 0
            up MouseRight
            until text "Now fly:"
            hold W 0.1
            hold A 0.1
            hold S 0.1
            hold D 0.1
            until text "down"
            hold E 0.1
            hold C 0.1

            until text "Shape your first cube. Takes two minutes."
            print cubes
            click "Shape your first cube. Takes two minutes."
            until 0.5 s
            print cubes
            click "Show me"
            until text "Click the cube."
            until 0.5 s
            click 320 150
            until text "Hold the middle of a side and drag."
            until 0.5 s
            drag 290 195 240 220
            until text "Now drag an edge."
            until 0.5 s
            drag 320 215 320 260
            until text "And a corner."
            until 0.5 s
            drag 320 180 320 230
            until text "Build something with 6 cubes."
            until 0.5 s
            click 320 172
            until 0.5 s
            click 312 186
            until 0.5 s
            click 328 186
            until 0.5 s
            click 300 187
            until 0.5 s
            click 340 187
            until text "Take the brush."
            click "Paint cubes"
            until text "Choose a material."
            until 0.5 s
            click "Choose the material"
            until 1 s
            click 374 101
            until text "Paint 3 cubes."
            until 0.5 s
            click 312 162
            until 0.5 s
            click 297 187
            until 0.5 s
            click 342 187
            until text "Take the eraser."
            click "Take cubes away"
            until text "Take 2 cubes away."
            until 0.5 s
            click 297 187
            until 0.5 s
            click 342 187
            until text "Enough practice: now for real!"
            until 0.5 s
            click "Let's go"

            until text "Click the ground."
            until 0.5 s
            click 320 250
            until text "Now drag it: hills and hollows."
            until 0.5 s
            drag 320 250 320 200
            until text "Happy with it? Then press here."
            click "Done"

            until hint BM_TryOpenInventory
            press I
            until text "Pick something, then click where it belongs."
            until text "Coin Chest"
            click "Coin Chest"
            until inserting
            point 320 190
            until 1 s
            click
            until text "Right-click it: what can it do?"
            tap right 320 190
            until 1 s
            press Escape
            until hint BM_EnterPlayInEditMode
            press P
            until standing
            press P
            until hint BM_AddCubeModel
            until 0.5 s
            click "Skip"
            until text "Skip it?"
            press Return
            until 1 s
            settle
            print hints
            print xp
            join garden edit as One new
            until playing
            until 3 s
            print hints
            leave
            """]);
        Assert.True(code == 0, output);
        // Hints are printed at the end of the first visit and again in the second. An empty list
        // leaves nothing behind the word, so one visible hint in either place is enough to fail.
        Assert.DoesNotMatch("hints .", output);
        Assert.Contains("xp 90, level 1", output);
        // Clicks on a hint don't change the ground behind it.
        string[] cubes = [.. Regex.Matches(output, "cubes .*").Select(static line => line.Value)];
        // The cubes are printed before and after the click on the hint. Without this count, a
        // missing line would show up as an index error instead of a clear failure.
        Assert.Equal(2, cubes.Length);
        Assert.Equal(cubes[0], cubes[1]);
    }

    /// <summary>
    /// The first click fills the cube of the slope, one on its side does nothing, and the next one on top adds a cube there.
    /// </summary>
    [Fact]
    public async Task SlopeHint_BuilderClicksSlope_ExplainsWhereCubeGoes()
    {
        // The view is set first so that the three points hit the slope, its side and its top.
        // Hints are printed after the second and third click, since the hint has to outlast a
        // click that does nothing and disappear after one that adds a cube.
        var (code, output) = await Play("640x360", ["""
            join sample edit as One new
            until playing
            view -6 13 -108 20 25
            until 0.5 s
            click 320 200
            until hint CubeEditEvents
            click 365 235
            until 1 s
            print hints
            click 345 190
            until 1 s
            print hints
            leave
            """]);
        Assert.True(code == 0, output);
        // The option (?s) lets the dot cross line breaks, and the negative lookahead demands a
        // later hints line that doesn't begin with the same hint.
        Assert.Matches("(?s)hints CubeEditEvents.*hints (?!CubeEditEvents)", output);
    }

    /// <summary>
    /// One is new and gets the hints for walking, winning and health, the last of them by being
    /// hurt. He then joins again, while Two, who isn't new, checks that an ordinary player sees
    /// none.
    /// </summary>
    [Fact]
    public async Task PlayHints_NewPlayer_AppearOnlyForNewPlayers()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One new
            until playing
            haste 3
            until hint PM_WelcomeScreen
            until 1 s
            hold W 0.3
            until hint PM_WinningConditions
            look 10 0
            until hint NoEvent
            hurt 20
            until hint PM_HealthBar
            settle
            print xp
            join pitch-stars play as One new
            until playing
            until 3 s
            settle
            print hints
            print xp
            leave
            """, """
            join pitch-stars play as Two
            until playing
            haste 3
            until 4 s
            print hints
            leave
            """);
        Assert.True(code == 0, output);
        // Two rules in one pattern: no printed line of hints may name the welcome or the winning
        // conditions, and the lines of the second script may not name any hint. One may still see
        // other hints on his second visit.
        Assert.DoesNotMatch("hints [^\n]*PM_(Welcome|Winning)|script2: hints .", output);
        // Split returns one piece more than there are matches, so two matches give 3 - 1 = 2. The
        // same 5 XP after both visits shows that the second one paid nothing.
        Assert.Equal(2, output.Split("xp 5, level 1").Length - 1);
    }

    /// <summary>
    /// Leads a new player from the first click on the body to the choice of an animation. The same
    /// point is clicked twice: first to select the body, later to paint it with the chosen
    /// material.
    /// </summary>
    [Fact]
    public async Task AvatarTutorial_FirstPainting_GuidesAndRewardsPlayer()
    {
        var (code, output) = await Play("640x360", ["""
            join sample avatar as One new
            haste 4
            until hint AEM_ClickBody
            until 0.5 s
            click 320 165
            until hint AEM_ChangeToolToPaint
            press 3
            until hint AEM_SelectMaterial
            press R
            until 1 s
            press Return
            until 0.5 s
            press Escape
            until hint AEM_TryPainting
            until 0.5 s
            click 320 165
            until hint AEM_ExitEditMode
            settle
            print xp
            click "Done"
            until hint AEM_ChangeAnimation
            leave
            """]);
        Assert.True(code == 0, output);
        // Printed after settle and before the click on Done, so the reward must have arrived while
        // the editor is still open.
        Assert.Contains("xp 20, level 1", output);
    }
}
