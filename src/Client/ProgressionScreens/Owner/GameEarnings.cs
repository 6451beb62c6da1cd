using System.Globalization;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>The player's earnings from the game that they are building.</summary>
public static class GameEarnings
{
    /// <summary>The player's share. Null if there is none yet, or the server hasn't sent it.</summary>
    public static EarningsReport? Own => GamePassesProjectEarningsManager.ProjectEarningReport?.ProjectMemberEarningsReports
        .GetValueOrDefault(QBGameControllerBase.LocalPlayer.ProfileID)?.EarningsReport;

    /// <summary>With thousands separators: 1.234.567.</summary>
    public static string Write(int gold) => gold.ToString("N0", CultureInfo.InvariantCulture).Replace(',', '.');

    /// <summary>
    /// Integer percentages that add up to 100. The points lost by rounding are added one by one to shares that were rounded down, and the
    /// rest to the last share.
    /// </summary>
    /// <param name="total">Can be larger than the sum of the earnings.</param>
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
