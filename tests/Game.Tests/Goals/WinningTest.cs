/*
 * Plays whole rounds with scripted clients and judges them by what the clients print. Each test
 * gives Play one script per player and gets back an exit code and the joint output, from which
 * regular expressions pick the lines that matter. Where two scripts depend on each other, one
 * marks a moment with shot and the other waits for the same name with await, so renaming a mark on
 * one side leaves the other waiting. The exit code is checked first, since an unfinished script
 * would also lack lines.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Goals;

/// <summary>Tests each goal in its own test arena.</summary>
public sealed class WinningTest : StageFixture
{
    /// <summary>
    /// Each player has their own test arena: one finds the stars, one dies, one defeats the oculus, and one delivers the crown to reach the
    /// star. They start together, because the result of a round is only visible for ten seconds.
    /// </summary>
    [Fact]
    public async Task Rounds_WonByStarsKillsOculusOrDelivery_ShowWinner()
    {
        // Both scripts visit the four arenas in the same order, because each round needs both
        // players. The mark named after the arena holds back the player who acts until the other
        // one is there. In pitch-kills the teams must differ before the hit, so One joins Red
        // before the mark and Two goes to Blue after it.
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            await stars
            stand -8 6.2 12 0
            until 0.3 s
            stand 0 6.2 12 0
            until 0.3 s
            stand 8 6.2 12 0
            until roundend
            join pitch-kills play as One
            until playing
            team Red
            shot kills
            until roundend
            join pitch-oculi play as One
            until playing
            await oculi
            win 100
            join pitch-crown play as One
            until playing
            await crown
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
            shot stars
            until roundend
            print winner
            join pitch-kills play as Two
            until playing
            await kills
            team Blue
            until 1 s
            hurt 200 by One
            until roundend
            print winner
            join pitch-oculi play as Two
            until playing
            shot oculi
            until roundend
            print winner
            join pitch-crown play as Two
            until playing
            shot crown
            until roundend
            print winner
            leave
            """);
        Assert.True(code == 0, output);
        // Two alone prints the winner, once per arena, so the four results come in the order of
        // the joins. The 3 stands for the three stars at x = -8, 0 and 8.
        Assert.Equal(["One 3", "Winner: Red Team 1", "One 1", "One 1"], Regex.Matches(output,
            "winner (.*?)\r?\n").Select(found => found.Groups[1].Value));
        // The first item line is printed while One holds the crown, the second once his hands are
        // empty. The dot doesn't match a line break, hence the alternative with \n between them.
        Assert.True(Regex.IsMatch(output, "item CollectTheItemCollectable(.|\n)*item Hand"), output);
    }

    /// <summary>
    /// One fetches it with an armed vehicle and drops it in front of Two, who is waiting. Two is first with the next one.
    /// </summary>
    [Fact]
    public async Task Delivery_ItemChangesHands_CountsOnceAndInformsLatePlayer()
    {
        // The marks here, brought, waiting, taken and delivered pass the turn back and forth
        // between the scripts. One may only let go after Two has taken his place, and may only go
        // for the next item after Two holds the first.
        var (code, output) = await Play("""
            join pitch-crown play as One
            until playing
            await here
            stand 8 6.5 4 0
            use
            until seated
            stand 12 7 2 0
            until 1 s
            print vehicle
            stand -8 7 12 0
            until 1 s
            print vehicle
            stand 0 7 -2 0
            until 0.5 s
            shot brought
            await waiting
            press V
            await taken
            until 0.6 s
            print vehicle             # he has let it go for good
            stand -8 7 12 0
            until 1 s
            stand 8 7 12 0
            until 1 s
            print notices
            shot delivered
            until 0.5 s
            leave
            """, """
            join pitch-crown play as Two
            until playing
            shot here
            await brought
            stand 0 6.2 0.5 180
            until 0.5 s
            shot waiting
            until holding
            shot taken
            await delivered
            print item
            print notices
            leave
            """);
        Assert.True(code == 0, output);
        // One prints the vehicle three times: with its gun, with the item in its place, and with
        // nothing. The line break right after the last 150 proves that the slot is empty.
        Assert.Matches("health 150, CenterGun(.|\n)*health 150, CollectTheItemCollectable(.|\n)*health 150\r?\n", output);
        Assert.Contains("item Hand", output);
        // Both players print their notices, yet the sentence may occur only once in the joint
        // output.
        Assert.Single(Regex.Matches(output, "A player has delivered"));
    }

    /// <summary>
    /// The script command win has to bring the round to its end without another player, with the
    /// same three stars as a player who walks to them.
    /// </summary>
    [Fact]
    public async Task WinScript_StarWorld_CollectsAllStars()
    {
        var (code, output) = await Play("""
            join pitch-stars play as One
            until playing
            haste 2
            win 100
            print winner
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Contains("winner One 3", output);
    }
}
