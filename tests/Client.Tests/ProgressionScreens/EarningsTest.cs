/*
 * Checks that earnings become whole percentages that add up to 100, or stay 0 if the total is 0.
 */
using Pavuro.Client.ProgressionScreens;

namespace Pavuro.Client.Tests.ProgressionScreens;

public sealed class EarningsTest
{
    /// <summary>
    /// Three thirds round down to 33 each, and the first earner gets the missing 1. Of 100,
    /// earnings of 60 leave 40 for the last share.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1, 1, 1, 0 }, 3, new[] { 34, 33, 33, 0 })]
    [InlineData(new[] { 0, 1, 1, 1 }, 3, new[] { 0, 34, 33, 33 })]
    [InlineData(new[] { 50, 25, 25, 0 }, 100, new[] { 50, 25, 25, 0 })]
    [InlineData(new[] { 60, 0, 0, 0 }, 100, new[] { 60, 0, 0, 40 })]
    [InlineData(new[] { 0, 0, 0, 0 }, 0, new[] { 0, 0, 0, 0 })]
    public void EarningsShares_Rounded_AddUpTo100(int[] earnings, int total, int[] shares) =>
        Assert.Equal(shares, GameEarnings.SharesOf(earnings, total));
}
