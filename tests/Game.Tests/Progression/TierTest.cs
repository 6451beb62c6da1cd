/*
 * Covers the ways to a tier: collecting crystals, buying it, trying it until death, buying it from
 * the class menu, and testing it as a builder. Each script walks through the menus by their
 * visible texts and prints tier, gold, XP or windows at chosen moments. The assertions compare
 * these lines as a list, so their order and number count as much as their content. A print that is
 * added or moved in a script therefore needs the same change in the expected list.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Progression;

public sealed class TierTest : StageFixture
{
    /// <summary>A member in the same world increases the XP that the player gets.</summary>
    [Fact]
    public async Task Tier_EnoughCrystals_UnlocksObjectsAndClass()
    {
        // Ida waits for company before she takes the first crystals, and Mia stays until the mark
        // risen, so the member is present for all the XP that Ida earns. The settle before the
        // prints gives rewards time to arrive.
        var (code, output) = await Play("""
            join pitch-tiers play as Ida
            until playing
            haste 4
            until accompanied
            stand -7.5 6.2 12 0
            until tier 1
            stand -5 6.2 -6.5 180
            use
            press Escape
            until 6 s                 # a notification with the same text disappears first
            click "Tier 1"
            until text "NEW CLASS UNLOCKED!"
            until 1 s
            click "Play"
            until role
            print role
            stand -2.5 6.2 12 0
            until tier 2
            until 1 s
            until level 2
            settle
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
        // Distinct drops repeated lines, so a line that appears twice in the output doesn't
        // disturb the comparison. The boosts line confirms that rising in tiers brings no booster
        // with it.
        Assert.Equal(["tier 2 with 22 crystals", "xp 165, level 2", "gold 540", "boosts none"], Regex.Matches(output,
            "(tier|xp|gold|boosts) .*(?=\r?\n)").Select(told => told.Value).Distinct());
    }

    /// <summary>From the lobby, with only the welcome crystals, which reduce the price.</summary>
    [Fact]
    public async Task Tier_BoughtOrTried_LastsForeverOrUntilDeath()
    {
        // Tier 1 is bought and tier 2 only tried. Gold is printed between the two, so it shows the
        // price of the purchase alone. The tier is printed once during the trial and once after
        // the deadly hit.
        var (code, output) = await Play("""
            join pitch-tiers play as Ida
            until text "Crystals for today"
            haste 4
            click "Tier 1"
            until text "Buy"
            until 0.3 s
            click "Buy"
            until text "Each crystal makes it cheaper."
            until 0.3 s
            click "Buy"
            until text "NEW CLASS UNLOCKED!"
            click "Continue"
            until text "It is yours."
            press Escape
            until 0.3 s
            print gold
            click "Tier 2"
            click "Try it"
            until text "Play"
            until 0.5 s
            click "Play"
            until role
            print tier
            hurt 300
            until text "Choose your class"
            print tier
            leave
            """);
        Assert.True(code == 0, output);
        // A trial is shown as an addition, tries 2, while the player's own tier remains 1. After
        // death only the addition is gone; the bought tier and the 10 crystals are still there.
        Assert.Equal(["gold 460", "tier 1 with 10 crystals, tries 2", "tier 1 with 10 crystals"],
            Regex.Matches(output, "(tier|gold) .*(?=\r?\n)").Select(told => told.Value));
    }

    /// <summary>
    /// Starts from a class that is still locked, and buys its tier without leaving the class menu
    /// for good.
    /// </summary>
    [Fact]
    public async Task ClassTier_BoughtInClassMenu_UnlocksClassImmediately()
    {
        // The purchase opens further windows on top of the class menu. Continue and Escape have to
        // lead back to it, because the next step chooses the class there.
        var (code, output) = await Play("""
            join pitch-tiers play as Ida
            until playing
            haste 4
            press Escape
            until text "Change class"
            click "Change class"
            until text "Choose your class"
            until 0.5 s
            press Right
            until text "Unlock Tier 1"
            click "Unlock Tier 1"
            until text "What you get"
            until 0.3 s
            click "What you get"
            until text "Crystals in this game: 40"
            until 0.3 s
            click "Buy"
            until text "Each crystal makes it cheaper."
            until 0.3 s
            click "Buy"
            until text "NEW CLASS UNLOCKED!"
            click "Continue"
            until text "It is yours."
            press Escape
            until text "Choose your class"
            until 0.5 s
            print windows
            click "Let's go"
            until role
            print tier
            leave
            """);
        Assert.True(code == 0, output);
        // The list of windows ends with the class menu, which proves that the tier page and the
        // celebration are closed. The role that follows shows that the class could be taken at
        // once, without a new join.
        Assert.Equal(["windows StackBottom, Play, SpawnRoleMenu", "tier 1 with 10 crystals"],
            Regex.Matches(output, "(tier|windows) .*(?=\r?\n)").Select(told => told.Value));
    }

    /// <summary>There are no welcome crystals and no celebration, because the builder only checks what players will see.</summary>
    [Fact]
    public async Task TierTest_ByBuilder_ShowsTierWithoutReward()
    {
        // The builder joins to edit and switches to play with P. Notices are printed before the
        // tier is tried, when welcome crystals would already have been announced.
        var (code, output) = await Play("""
            join pitch-tiers edit as One
            until playing
            haste 4
            press P
            until 1 s
            press Escape
            until text "Progression is disabled in build mode"
            print notices
            click "Tier 2"
            until text "Try the game out with it"
            until 0.3 s
            click "Try the game out with it"
            until text "10 / 10"
            print windows
            click "Play"
            until role
            print tier
            leave
            """);
        Assert.True(code == 0, output);
        // The empty notices line is expected as it stands, with its trailing space. TierPage as
        // the last window means that no celebration has opened above it, and the tier is reached
        // with 0 crystals.
        Assert.Equal(["notices ", "windows StackBottom, Play, TierPage", "tier 2 with 0 crystals"],
            Regex.Matches(output, "(tier|windows|notices) .*(?=\r?\n)").Select(told => told.Value));
    }
}
