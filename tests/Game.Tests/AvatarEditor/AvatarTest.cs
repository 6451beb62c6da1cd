/*
 * Follows an avatar from its maker through the shop to a buyer, and compares how the players'
 * games describe it. Each script is one player's game, and the scripts run side by side. A `shot`
 * in one releases the `await` of the same name in another, which sets the order: offered, worn,
 * seen.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.AvatarEditor;

public class AvatarTest : StageFixture
{
    [Fact]
    public async Task Avatar_SharedBoughtAndChanged_LooksTheSameForEverybody()
    {
        ServerFolder = Path.Combine(Folder, "server");
        // Boss and One wait for "seen" at the end, so that both are still in the world when Late,
        // who joins after the change of clothes, prints what they wear.
        var (code, output) = await Play(
            """
            join sample avatar as Boss
            until playing
            shape Head 0 10 5 44
            click "Sell avatar"
            until text "Name"
            click "Name"
            type Nose
            click "Sell"
            until text "Avatar is now available in your shop."
            shot offered
            join sample play as Boss
            until playing
            await worn
            until dressed
            print wearing
            await seen
            """,
            """
            await offered
            join sample avatar as One
            until playing
            click "Buy avatars"
            until text "100"
            click "100"
            until text "Buy"
            click "Buy"
            until text "Purchase Avatar?"
            until 0.3 s
            click "Buy"
            until text "New avatar purchased!"
            join sample play as One
            until playing
            until accompanied
            wear egg
            shot worn
            await seen
            """,
            """
            await worn
            join sample play as Late
            until playing
            until accompanied
            until dressed
            print wearing
            shot seen
            """);
        Assert.True(code == 0, output);
        // Only Boss and Late print in this run, hence two matches. Each holds the body of Boss and
        // that of One.
        var seen = Regex.Matches(output, @"wearing Boss: (body \w+); One: (body \w+), egg 0 1");
        Assert.Equal(2, seen.Count);
        Assert.Equal(seen[0].Groups[1].Value, seen[1].Groups[1].Value);
        // One has bought the avatar that Boss made, so both must have the same body within each
        // line too.
        Assert.All(seen, wearing => Assert.Equal(wearing.Groups[1].Value, wearing.Groups[2].Value));

        (code, output) = await Play(
            """
            join sample play as One
            until playing
            print wearing
            """);
        Assert.True(code == 0, output);
        // One comes back in a new run and must still wear the bought body and the egg.
        Assert.Contains($"wearing One: {seen[0].Groups[1].Value}, egg 0 1", output);
    }
}
