using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The gold that a game has brought its makers.</summary>
public sealed class EarningsReport
{
    [JsonPropertyName("gamePassTierEarningsGold")]
    public Dictionary<GamePassTier, int> GamePassTierEarningsGold { get; set; } = [];

    /// <summary>By the booster's key.</summary>
    [JsonPropertyName("gameBoosterEarningsGold")]
    public Dictionary<string, int> GameBoosterEarningsGold { get; set; } = [];

    public int TotalEarningsGold() => GamePassTierEarningsGold.Values.Sum() + GameBoosterEarningsGold.Values.Sum();

    public override string ToString() =>
        $"total earnings gold {TotalEarningsGold()}.\n{string.Concat(GamePassTierEarningsGold.Select(tier => $"{tier.Key}. {tier.Value}."))}";
}
