using System.Globalization;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>What the player has earned with the game that he builds.</summary>
public static class GameEarnings
{
    /// <summary>His share; null before he has any, or before the server has told of it.</summary>
    public static EarningsReport? Own => GamePassesProjectEarningsManager.ProjectEarningReport?.ProjectMemberEarningsReports
        .GetValueOrDefault(QBGameControllerBase.LocalPlayer.ProfileID)?.EarningsReport;

    /// <summary>In threes: 1.234.567.</summary>
    public static string Write(int gold) => gold.ToString("N0", CultureInfo.InvariantCulture).Replace(',', '.');

    /// <summary>
    /// Whole percentages that add up to 100. What rounding has taken away goes back, point by point, to shares that lost something, and in
    /// the end to the last.
    /// </summary>
    /// <param name="total">Can be more than the shares together.</param>
    public static int[] SharesOf(ReadOnlySpan<int> earnings, int total)
    {
        int[] shares = new int[earnings.Length];
        if (total < 1)
            return shares;
        int missing = 100;
        for (int i = 0; i < shares.Length; i++)
            missing -= shares[i] = (int)(100L * earnings[i] / total);
        for (int point = 0; point < missing; point++)
        {
            int share = Math.Min(point, shares.Length - 1);
            while (share < shares.Length - 1 && 100L * earnings[share] % total == 0)
                share++;
            shares[share]++;
        }
        return shares;
    }
}
