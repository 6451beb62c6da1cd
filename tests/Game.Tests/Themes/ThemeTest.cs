/*
 * Lets two builders share a world while its owner buys a theme, changes the hour and removes the
 * theme again. Images set the order: Two joins after `owned`, reads the sky after `bought`, and
 * reads it again after `removed`, while One changes the hour only after `compared`. The lines of
 * `print sky` are then compared across both clients.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Themes;

/// <summary>An owner gives a world its own day cycle.</summary>
public sealed class ThemeTest : StageFixture
{
    [Fact]
    public async Task BoughtTheme_TwoBuilders_ShowSameHourUntilRemoved()
    {
        // The size is fixed because `drag` uses positions in the window. One also opens the
        // purchase of a second theme and cancels it with Escape, to see whether the first stays in
        // use.
        var (code, output) = await Play("640x360", ["""
            join sample edit as One
            until playing
            shot owned
            until accompanied
            click "Theme options"
            until text "Savanna"
            until 1 s
            click "Savanna"
            until text "Buy"
            click "Buy"
            until text "You will not be able to use skyboxes while this theme is in use. Any active skyboxes will be disabled, and you will not be able to place new ones."
            until 0.3 s
            click "Buy"
            until text "Your theme is now active!"
            click "OK"
            until 1 s
            shot bought
            print sky
            await compared
            drag 501 126 533 126
            print sky
            click "Other themes"
            until text "Cotton Candy"
            until 1 s
            click "Cotton Candy"
            until text "Buy"
            press Escape
            until 1 s
            click "Savanna"
            until 1 s
            print windows
            click "Other themes"
            until text "Remove the theme"
            until 1 s
            click "Remove the theme"
            until text "Theme removal"
            click "OK"
            until 1 s
            print sky
            shot removed
            leave
            """, """
            await owned
            join sample edit as Two
            until playing
            await bought
            settle
            print sky
            shot compared
            await removed
            print sky
            leave
            """]);
        Assert.True(code == 0, output);
        // Matches only while the theme is active, so the lines after its removal aren't among
        // these.
        var skies = Regex.Matches(output, @"sky Animals at ([\d.]+) in second ([\d.]+)");
        // One after buying, Two after `bought`, and One after dragging, in this order.
        Assert.Equal(3, skies.Count);
        // The clients are queried one after the other. Each hour takes six seconds.
        float passed = (Number(skies[1], 2) - Number(skies[0], 2)) / 6;
        // Readings three seconds apart, for example, may differ by half an hour. The tolerance of
        // 0.7 hours equals about four seconds.
        Assert.Equal(Number(skies[0], 1) + passed, Number(skies[1], 1), 0.7f);
        // The sky shows the hour that the script has set.
        Assert.InRange(Number(skies[2], 1), 64, 68);
        // Each client prints the sky once after the removal, so both have to lose the theme.
        Assert.Equal(2, Regex.Count(output, "sky no theme"));
        // Trying another theme and keeping the current one returns to the previous window.
        Assert.Contains("windows StackBottom, TerrainTools, ThemeSettings\n", output);

        // The base class has the same helper, but it is private there. The invariant culture reads
        // the decimal point on machines with any language.
        static float Number(Match found, int group) => float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture);
    }
}
