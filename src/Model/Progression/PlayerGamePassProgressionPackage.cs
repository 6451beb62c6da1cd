using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What a player learns about tiers on coming into a game.</summary>
public sealed class PlayerGamePassProgressionPackage
{
    [JsonPropertyName("playerPlanetData")]
    public PlayerPlanetData PlayerPlanetData { get; set; } = new();

    [JsonPropertyName("playerTierStateCalculator")]
    public PlayerTierStateCalculator PlayerTierStateCalculator { get; set; } = new();
}
