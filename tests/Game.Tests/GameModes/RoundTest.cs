namespace Pavuro.Game.Tests.GameModes;

public sealed class RoundTest : StageFixture
{
    /// <summary>One player collects coins and buys the other team's flag. Both see who has won, and continue playing.</summary>
    [Fact]
    public async Task Round_FlagBought_EndsAndNextStarts()
    {
        // Twenty coins. Their positions are the same on both sides.
        (int X, int Z)[] coins = [(14, 26), (16, -6), (24, -24), (28, 22), (44, 38), (46, -38), (60, 40), (50, 7), (42, 5), (34, 3)];
        var (code, output) = await Play($"""
            join arena play as One
            until playing
            until accompanied
            team Blue
            until alive
            until 0.5 s
            {string.Concat(coins.Select(at => $"stand {at.X} 6.2 {at.Z} 0\nuntil 0.4 s\nstand {-at.X} 6.2 {-at.Z} 0\nuntil 0.4 s\n"))}
            stand 57.5 11.2 0 90
            until 0.6 s
            use
            until text "Winner: Storm"
            leave
            """, """
            join arena play as Two
            until playing
            team Red
            until text "Winner: Storm"
            print winner
            until round
            until alive
            print scores
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Matches(@"winner Winner: Storm \d\d:\d\d", output);
        Assert.Matches("scores Flag: .*Kill: .*Two 0, Blue 0, Red 0", output);
    }
}
