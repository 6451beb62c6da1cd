using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Progression;

public sealed class TierTest : StageFixture
{
    /// <summary>A member beside him raises what he learns by it.</summary>
    [Fact]
    public async Task Who_has_collected_enough_uses_what_is_kept_for_his_tier_and_rises()
    {
        var (code, output) = await Play("""
            join pitch-tiers play as Ida
            until playing
            until accompanied
            stand -7.5 6.2 12 0
            until tier 1
            stand -5 6.2 -6.5 180
            use
            role SuperSpeed
            print role
            stand -2.5 6.2 12 0
            until tier 2
            until 1 s
            print tier
            print xp
            print gold
            print boosts
            shot risen
            leave
            """, """
            join pitch-tiers play as Mia with membership
            until playing
            await risen
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Equal(["tier 2 with 20 crystals", "xp 165, level 2", "gold 540", "boosts none"], Regex.Matches(output,
            "(tier|xp|gold|boosts) .*(?=\r?\n)").Select(told => told.Value).Distinct());
    }
}
