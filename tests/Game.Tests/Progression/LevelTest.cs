/*
 * Climbs two tiers to reach a level, and claims its gold in the menu.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Progression;

public sealed class LevelTest : StageFixture
{
    [Fact]
    public async Task LevelReward_LevelReached_IsClaimedInMenu()
    {
        var (code, output) = await Play("""
            join pitch-tiers play as Mia
            until playing
            haste 4
            stand -7.5 6.2 12 0
            until tier 1
            stand -2.5 6.2 12 0
            until tier 2
            until text "Level Up!"
            press Escape
            until text "40 GOLD!"
            until 1 s
            press Return
            until text "540"
            until text "50 / 150"
            print windows
            leave
            """);
        Assert.True(code == 0, output);
        // The script has already waited for 540, which is 500 plus the reward of 40. What remains
        // to check is that the reward's window has closed after Return.
        Assert.DoesNotMatch(new Regex("windows .*LevelReward"), output);
    }
}
