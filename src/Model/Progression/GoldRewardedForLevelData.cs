/*
 * Pairs a level number with its gold amount under fixed JSON names; both are 0 until set.
 */
using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The gold that one level brings.</summary>
public sealed class GoldRewardedForLevelData
{
    [JsonPropertyName("level")]
    public int Level { get; set; }

    [JsonPropertyName("goldReward")]
    public int GoldReward { get; set; }

    public override string ToString() => $"Level {Level}. GoldReward {GoldReward}.";
}
