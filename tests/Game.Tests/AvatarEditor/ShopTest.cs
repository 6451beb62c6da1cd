/*
 * Plays a purchase in the lobby's shop with two games at once and compares the descriptions of
 * what the players wear. The first script signals "worn" after the purchase, which lets the second
 * one join. That one signals "seen" once it has printed, and only then does the first print again
 * and leave.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.AvatarEditor;

public sealed class ShopTest : StageFixture
{
    /// <summary>One player buys a hat in the lobby, moves it up, and wears it. The other player and a late joiner see it.</summary>
    [Fact]
    public async Task BoughtHat_Worn_IsVisibleToEverybody()
    {
        // The click at 591 93 is a position in the window, so it depends on the size of 640x360.
        var (code, output) = await Play("640x360", ["""
            join showroom play as One
            until text "Something to wear?"
            haste 4
            click "240"
            until text "RUBBER DUCK"
            click 591 93
            click "Buy"
            until text "Not now"
            until 0.3 s
            press Return
            until text "Wear it now?"
            press Return
            until dressed
            print wearing
            until 0.5 s
            press Escape
            until text "Play"
            shot worn
            until playing
            wear straw
            until accompanied
            until dressed
            await seen
            print wearing
            leave
            """, """
            await worn
            join showroom play as Two
            until playing
            until accompanied
            until dressed
            until 1 s
            print wearing
            shot seen
            until alone
            leave
            """]);
        Assert.True(code == 0, output);
        // The dot also matches a carriage return, which would spoil the comparison of lines.
        string[] told = [.. Regex.Matches(output, "wearing (.*)").Select(line => line.Groups[1].Value.TrimEnd('\r'))];
        // Printed before Two joins, so it is the first line and names One alone. The duck has been
        // raised by 0.05.
        Assert.Matches(@"^One: .*duck 0\.05 1", told[0]);
        Assert.Matches("^One: .*straw 0 1; Two: ", told[1]);
        Assert.Equal(told[1], told[2]);
    }
}
