namespace Pavuro.Server;

/// <summary>
/// The experience that each level takes: 100 for the second, and every further one 50 more than the one before. Five XP are worth two gold.
/// </summary>
public static class Levels
{
    public const int Top = 100;

    public static int XpOf(int level) => level <= 1 ? 0 : 25 * (level - 1) * (level + 2);

    /// <summary>What reaching it pays.</summary>
    public static int GoldOf(int level) => 20 * level;

    /// <summary>The band of a level. The top one never ends.</summary>
    public static object LimitsOf(int level)
    {
        int known = Math.Clamp(level, 1, Top);
        return new { PrevXP = XpOf(known), NextXP = known == Top ? int.MaxValue : XpOf(known + 1), Level = known };
    }
}

public sealed partial class ProfileRecord
{
    public int Xp { get; set; }

    public int Level { get; set; } = 1;

    /// <summary>The gold that levels have paid and that he hasn't been shown yet.</summary>
    public Dictionary<int, int> UnseenLevelGold { get; set; } = [];
}
