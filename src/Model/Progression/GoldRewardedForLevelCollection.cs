using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The gold that each level brings.</summary>
public sealed class GoldRewardedForLevelCollection
{
    public GoldRewardedForLevelCollection() { }

    public GoldRewardedForLevelCollection(IDictionary<int, int> levelGoldRewards) => LevelGoldRewards = new(levelGoldRewards);

    [JsonPropertyName("levelGoldRewards")]
    public Dictionary<int, int> LevelGoldRewards { get; set; } = [];

    public override string ToString() =>
        string.Concat(LevelGoldRewards.Select(reward => $"Level {reward.Key}. GoldReward {reward.Value}.\n"));
}
