/*
 * Holds gold rewards in a dictionary from level number to amount, and as single pairs of level and
 * reward, both with fixed JSON names.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The gold reward of each level.</summary>
public sealed class GoldRewardedForLevelCollection
{
    public GoldRewardedForLevelCollection() { }

    /// <summary>
    /// Copies the entries, so later changes to the argument have no effect here; null throws.
    /// </summary>
    public GoldRewardedForLevelCollection(IDictionary<int, int> levelGoldRewards) => LevelGoldRewards = new(levelGoldRewards);

    [JsonPropertyName("levelGoldRewards")]
    public Dictionary<int, int> LevelGoldRewards { get; set; } = [];

    /// <summary>
    /// Level 2 with 30 gold gives "Level 2. GoldReward 30." and a line break.
    /// </summary>
    public override string ToString() =>
        string.Concat(LevelGoldRewards.Select(reward => $"Level {reward.Key}. GoldReward {reward.Value}.\n"));
}

/// <summary>The gold reward of one level.</summary>
public sealed class GoldRewardedForLevelData
{
    [JsonPropertyName("level")]
    public int Level { get; set; }

    [JsonPropertyName("goldReward")]
    public int GoldReward { get; set; }

    public override string ToString() => $"Level {Level}. GoldReward {GoldReward}.";
}
