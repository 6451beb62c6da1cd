/*
 * Plays one game with three clients, in which the position and team of each player decide which
 * messages arrive. Ann is in the team of Boss but far away, while Eve is close to him but in the
 * other team. Boss speaks only after the images `ann` and `eve`, when both are in place. He waits
 * for `heard`, which Ann saves after printing her chat and friends, before he removes Eve.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.SocialScreens;

/// <summary>Players meet over a network with delay and packet loss.</summary>
public sealed class ChatTest : StageFixture
{
    [Fact]
    public async Task Chat_ThreePlayers_DeliversMessagesFriendshipAndKick()
    {
        // `/team` and `/say` are sent as lines of their own and choose who receives the next line.
        // `until alone` holds only when Eve has been removed and Ann has left.
        var (code, output) = await Play("""
            join showroom play as Boss over 100 5
            until playing
            haste 4
            team Red
            stand 0 4 4 0
            until 2 s
            settle
            shot boss
            await ann
            await eve
            press T
            type to all
            press Return
            press T
            type /team
            press Return
            type to my team
            press Return
            press T
            type /say
            press Return
            type to those near by
            press Return
            until text "Ann as friend"
            press R
            await heard
            press Escape
            until text "Continue"
            click 230 6
            click "Eve"
            click "Manage player"
            click "Kick"
            until alone
            print friends
            leave
            """, """
            join showroom play as Ann over 100 5
            until playing
            haste 4
            team Red
            stand 0 4 30 180
            shot ann
            until text "to my team"
            press Escape
            until text "Continue"
            click 230 6
            until text "Boss"
            click "Boss"
            click "Add friend"
            until text "You are friends."
            print friends
            print chat
            shot heard
            leave
            """, """
            join showroom play as Eve over 100 5
            until playing
            haste 4
            team Blue
            stand 6 4 4 0
            until 2 s
            settle
            shot eve
            until text "to those near by"
            print chat
            until text "You were removed from the game."
            shot gone
            leave
            """);
        Assert.True(code == 0, output);
        // The line break at the end belongs to the check: a third message, such as the one to
        // players near by, would stand before it and fail the test.
        Assert.Contains("chat Chat Boss: to all | TeamChat Boss: to my team\n", output);
        // Eve is near but not in the team, so she gets the last message and not the second.
        Assert.Contains("chat Chat Boss: to all | SayChat Boss: to those near by\n", output);
        // Ann and Boss each print their friends once, so two matches show the friendship on both
        // sides.
        Assert.Equal(2, Regex.Count(output, @"friends \d+ Accepted"));
    }
}
