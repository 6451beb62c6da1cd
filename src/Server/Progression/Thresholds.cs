using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What the tiers of a game take, by what there is to collect in it.</summary>
static class Thresholds
{
    /// <summary>As much gold as a tier brings experience.</summary>
    static readonly int[] prices = [0, 50, 100, 200];

    /// <summary>How long a game point takes, roughly.</summary>
    static readonly TimeSpan timeForPoint = TimeSpan.FromSeconds(6);

    /// <summary>A quarter of it leads to the first tier, half of it to the second, all of it to the third.</summary>
    /// <param name="gamePoints">All that the game can give in a round, each thing counted once.</param>
    public static PlayerTierStateCalculator Of(int gamePoints)
    {
        int[] steps = [0, gamePoints / 4, gamePoints / 2 - gamePoints / 4, gamePoints - gamePoints / 2];
        return new()
        {
            GamePassRewardsActivated = gamePoints > 0,
            GamePointVelocityIsZero = gamePoints == 0,
            WelcomeReward = (gamePoints + 19) / 20,
            // Each takes something, however little there is.
            ProgressionThresholds = Enum.GetValues<GamePassTier>().ToDictionary(tier => tier, tier =>
            {
                int points = tier == GamePassTier.Tier0 || gamePoints == 0 ? 0 : Math.Max(1, steps[(int)tier]);
                return new PlayerTierThresholds(prices[(int)tier], points, points * timeForPoint);
            }),
        };
    }
}
