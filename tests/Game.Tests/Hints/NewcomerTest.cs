/*
 * Sends new players through building, playing and painting, and checks that they are led on step
 * by step and not told the same again. The scripts wait mostly for the names of hints, so a change
 * of wording seldom matters here, while a renamed hint or a changed order stops a script. Each
 * test runs its scripts through Play, checks the exit code, and then searches the printed hints or
 * XP.
 */
namespace Pavuro.Game.Tests.Hints;

/// <summary>People who have never seen the game, and do what it tells them.</summary>
public sealed class NewcomerTest : StageFixture
{
    /// <summary>
    /// This player leaves the cube tutorial at its first step and skips the cube model at the end.
    /// The chain has to continue with the inventory all the same, and stay silent when he joins
    /// again.
    /// </summary>
    [Fact]
    public async Task Who_does_what_he_is_told_learns_to_build_and_is_told_nothing_twice()
    {
        var (code, output) = await Play("640x360", ["""
            join garden edit as One new
            until playing
            until hint BM_CubeEditCameraControls
            down MouseRight
            look 30 0
            up MouseRight
            until hint BM_CubeEditMovementControls
            hold W 0.1
            hold A 0.1
            hold S 0.1
            hold D 0.1
            until hint BM_CubeEditHeightControls
            hold E 0.1
            hold C 0.1
            until hint BM_ClickTutorialCube
            until 0.5 s
            click "Learn to shape cubes"
            until text "Click the cube."
            print hints
            click "Leave the tutorial"
            until hint BM_TryOpenInventory
            press I
            until hint BM_InventoryIntroduction
            until text "Coin Chest"
            click "Coin Chest"
            until inserting
            point 320 190
            until 1 s
            click
            until hint BM_ClickSettings
            until 0.5 s
            click "Got it"
            until hint BM_EnterPlayInEditMode
            press P
            until standing
            press P
            until hint BM_AddCubeModel
            until 0.5 s
            click "Skip"
            until text "Skip it?"
            click "OK"
            until 1 s
            print hints
            print xp
            join garden edit as One new
            until playing
            until 3 s
            print hints
            leave
            """]);
        Assert.True(code == 0, output);
        // This covers three printed lists: inside the tutorial, after the last hint was skipped,
        // and on the second visit. The first one means that no hint is listed while the tutorial
        // shows its own instructions.
        Assert.DoesNotMatch("hints .", output);
    }

    /// <summary>
    /// The two players share a world, but only the one who joined as new may be taught. His second
    /// visit must not repeat the lesson.
    /// </summary>
    [Fact]
    public async Task In_play_he_is_told_how_to_walk_and_what_wins_while_others_are_left_alone()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One new
            until playing
            until hint PM_WelcomeScreen
            hold W 0.3
            until hint PM_WinningConditions
            until 6 s
            print xp
            join pitch-stars play as One new
            until playing
            until 3 s
            print hints
            print xp
            leave
            """, """
            join pitch-stars play as Two
            until playing
            until 4 s
            print hints
            leave
            """);
        Assert.True(code == 0, output);
        // The first half applies to both players and forbids two hints by name. The second half
        // applies to the second script, where one hint of whatever name is a failure.
        Assert.DoesNotMatch("hints [^\n]*PM_(Welcome|Winning)|script2: hints .", output);
        // One prints his XP on both visits. Two matches split the output into three pieces, and
        // equal values mean that the reward came once.
        Assert.Equal(2, output.Split("xp 5, level 1").Length - 1);
    }

    [Fact]
    public async Task Whoever_paints_himself_for_the_first_time_is_led_through_and_rewarded()
    {
        // XP is printed one second after the painting click and before the script waits for the
        // hint to leave, so the 20 XP must come from painting and not from closing the editor.
        var (code, output) = await Play("640x360", ["""
            join sample avatar as One new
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
            until 1 s
            print xp
            until hint AEM_ExitEditMode
            click "Done"
            until hint AEM_ChangeAnimation
            leave
            """]);
        Assert.True(code == 0, output);
        Assert.Contains("xp 20, level 1", output);
    }
}
