/*
 * Checks that crystals convert to a position along the tiers and back, and that this position ends
 * at 3. The calculator is static state, so the test sets it first and puts an empty one in its
 * place later.
 */
using Pavuro.Client.Progression;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Progression;

public sealed class TierProgressSegmentsTest
{
    /// <summary>The first tier requires 100 crystals, the second another 200, and the third another 300.</summary>
    [Theory]
    [InlineData(0, 0f)]
    [InlineData(50, 0.5f)]
    [InlineData(100, 1f)]
    [InlineData(250, 1.75f)]
    [InlineData(450, 2.5f)]
    [InlineData(600, 3f)]
    public void TierProgress_ComputedFromCrystals_ConvertsBack(int points, float way)
    {
        GamePassesManager.PlayerTierStateCalculator = new()
        {
            ProgressionThresholds = Enum.GetValues<GamePassTier>()
                .ToDictionary(tier => tier, tier => new PlayerTierThresholds(0, 100 * (int)tier, default)),
        };
        // Of 250 points, 100 fill the first tier and the other 150 are three quarters of the
        // second's 200, hence 1.75.
        Assert.Equal((way, points), (TierProgressSegments.Of(points), TierProgressSegments.PointsAt(way)));
        Assert.Equal(3, TierProgressSegments.Of(points + 1000));
        GamePassesManager.PlayerTierStateCalculator = new();
        Assert.Equal(0, TierProgressSegments.Of(points));
    }
}
