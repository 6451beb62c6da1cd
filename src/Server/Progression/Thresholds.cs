using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Computes what the tiers of a game require, based on the points that players can collect in it.</summary>
static class Thresholds
{
    /// <summary>In gold: as much as the XP reward for the tier.</summary>
    static readonly int[] prices = [0, 50, 100, 200];

    /// <summary>The approximate time for collecting a crystal.</summary>
    static readonly TimeSpan timeForPoint = TimeSpan.FromSeconds(6);

    /// <summary>A quarter of the crystals unlocks the first tier, half of them the second, and all of them the third.</summary>
    /// <param name="gamePoints">All points that the game can give in a round, with each object counted once.</param>
    public static PlayerTierStateCalculator Of(int gamePoints)
    {
        int[] steps = [0, gamePoints / 4, gamePoints / 2 - gamePoints / 4, gamePoints - gamePoints / 2];
        return new()
        {
            GamePassRewardsActivated = gamePoints > 0,
            GamePointVelocityIsZero = gamePoints == 0,
            WelcomeReward = (gamePoints + 19) / 20,
            // Each tier requires at least one point, however few there are.
            ProgressionThresholds = Enum.GetValues<GamePassTier>().ToDictionary(tier => tier, tier =>
            {
                int points = tier == GamePassTier.Tier0 || gamePoints == 0 ? 0 : Math.Max(1, steps[(int)tier]);
                return new PlayerTierThresholds(prices[(int)tier], points, points * timeForPoint);
            }),
        };
    }
}
