/*
 * Follows a booster from the builder who offers it to the player who buys it, and checks the
 * price, the owner's share, and that it outlasts death. The builder publishes before the player
 * joins, and looks at the earnings only after the purchase; the marks published and bought keep
 * this order.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Progression;

public sealed class BoosterTest : StageFixture
{
    /// <summary>
    /// The payout has no assertion of its own: the builder's script can only finish once it sees
    /// 21, which is seven tenths of the price of 30.
    /// </summary>
    [Fact]
    public async Task Booster_BoughtByPlayer_SurvivesDeathAndPaysOwner()
    {
        var (code, output) = await Play("""
            join pitch-tiers edit as One
            until playing
            haste 4
            click "Set up the game: tiers, boosters, earnings"
            until text "Rules"
            click "Players can revive where they died"
            click "Boosters"
            until text "Boosters for your players"
            until 0.3 s
            click "Change"            # of the last: protection from poison
            until text "Price in gold"
            until 0.3 s
            click "10"
            type 30
            press Return
            click "Done"
            until 0.3 s
            click "On offer"
            press Escape
            until 0.3 s
            press Escape
            until 0.3 s
            click "Publish the game"
            until text "OK"
            click "OK"
            until text "Successfully published planet"
            shot published
            await bought
            click "Set up the game: tiers, boosters, earnings"
            until text "21"           # seven tenths of it
            leave
            """, """
            await published
            join pitch-tiers play as Boss
            until text "Play"
            haste 4
            until 0.5 s
            click "Boosters"
            until text "+50% Poison Resist"
            until 0.3 s
            click "30"
            until text "Not now"
            until 1 s
            click "Buy"
            until text "Active"
            print gold
            press Escape
            until 0.3 s
            until playing
            shot bought
            hurt 200
            until text "Keep your boosters?"
            until 0.5 s
            click "Keep"
            until alive
            join pitch-tiers play as Boss
            until playing
            print boosts
            leave
            """);
        Assert.True(code == 0, output);
        // Gold is printed right after the purchase: 20000 - 30 = 19970. The boosts are printed
        // after dying, choosing to keep them and joining again, so the line shows that the booster
        // lasted through all of it.
        Assert.Equal(["gold 19970", "boosts +50% Poison Resist"], Regex.Matches(output,
            "(gold|boosts) .*(?=\r?\n)").Select(told => told.Value));
    }
}
