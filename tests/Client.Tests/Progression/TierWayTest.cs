using Pavuro.Client.Progression;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Progression;

public sealed class TierWayTest
{
    /// <summary>A hundred crystals lead to the first tier, two hundred more to the second, and three hundred more to the third.</summary>
    [Theory]
    [InlineData(0, 0f)]
    [InlineData(50, 0.5f)]
    [InlineData(100, 1f)]
    [InlineData(250, 1.75f)]
    [InlineData(450, 2.5f)]
    [InlineData(600, 3f)]
    public void Crystals_and_the_way_through_the_tiers_tell_the_same(int points, float way)
    {
        GamePassesManager.PlayerTierStateCalculator = new()
        {
            ProgressionThresholds = Enum.GetValues<GamePassTier>()
                .ToDictionary(tier => tier, tier => new PlayerTierThresholds(0, 100 * (int)tier, default)),
        };
        Assert.Equal((way, points), (TierWay.Of(points), TierWay.PointsAt(way)));
        Assert.Equal(3, TierWay.Of(points + 1000));
        GamePassesManager.PlayerTierStateCalculator = new();
        Assert.Equal(0, TierWay.Of(points));
    }
}
