/*
 * Compares the state of a logic machine as two players see it, matching their printed reports by
 * machine time instead of by the moment of printing.
 */
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Logic;

public sealed class LogicTest : StageFixture
{
    /// <summary>One player pulls a lever. The machine behind it has the same state for both.</summary>
    [Fact]
    public async Task Machine_LeverPulled_IsSynchronized()
    {
        var (code, output) = await Play("""
            join showroom play as One
            until playing
            stand -15 2.2 158.5 0
            until together
            print logic
            use
            until 3 s
            print logic
            leave
            """, """
            join showroom play as Two
            until playing
            print logic               # remembers all seconds from here on
            stand -16 2.2 157.5 0
            until alone
            print logic
            leave
            """);
        Assert.True(code == 0, output);
        // The key is the number of objects with the time in ms, the value the state. Two reports
        // of the same moment thus land in one group.
        var states = Regex.Matches(output, @"(\d+ objects at \d+ ms): (\w+)")
            .GroupBy(found => found.Groups[1].Value, found => found.Groups[2].Value).ToArray();
        // A group with a single report can't disagree, so at least three moments must come from
        // both players.
        Assert.InRange(states.Count(state => state.Count() == 2), 3, int.MaxValue);
        Assert.All(states, state => Assert.Single(state.Distinct()));
    }
}
