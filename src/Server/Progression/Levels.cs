namespace Pavuro.Server;

/// <summary>
/// The XP that each level requires: 100 for the second, and for each further one 50 more than for the one before. Five XP are worth two
/// gold.
/// </summary>
public static class Levels
{
    public const int Top = 100;

    public static int XpOf(int level) => level <= 1 ? 0 : 25 * (level - 1) * (level + 2);

    /// <summary>The gold for reaching a level.</summary>
    public static int GoldOf(int level) => 20 * level;

    /// <summary>The XP range of a level. The top level never ends.</summary>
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

    /// <summary>The gold for new levels of which the player hasn't been notified yet.</summary>
    public Dictionary<int, int> UnseenLevelGold { get; set; } = [];
}
