using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The tiers of a game's pass.</summary>
public enum GamePassTier : byte
{
    Tier0 = 0,
    Tier1 = 1,
    Tier2 = 2,
    Tier3 = 3,
}

/// <summary>What one tier takes.</summary>
public sealed class PlayerTierThresholds
{
    [JsonPropertyName("goldPriceRequirement")]
    public int GoldPriceRequirement { get; set; }

    /// <summary>On top of what the tiers below take.</summary>
    [JsonPropertyName("gamePointRequirement")]
    public int GamePointRequirement { get; set; }

    [JsonPropertyName("estimatedRequiredPlaytime")]
    public TimeSpan EstimatedRequiredPlaytime { get; set; }

    public override string ToString() => $"goldPriceRequirement {GoldPriceRequirement}. gamePointRequirement {GamePointRequirement}. "
        + $"estimatedRequiredPlaytime {EstimatedRequiredPlaytime}.";
}

/// <summary>What the tiers of a game take. So far only the record; what a player still lacks is being worked out here.</summary>
public sealed class PlayerTierStateCalculator
{
    /// <summary>Game points lead to tiers; otherwise a player keeps the one that he has.</summary>
    [JsonPropertyName("gamePassRewardsActivated")]
    public bool GamePassRewardsActivated { get; set; }

    /// <summary>There are no game points to be had in this game.</summary>
    [JsonPropertyName("gamePointVelocityIsZero")]
    public bool GamePointVelocityIsZero { get; set; }

    /// <summary>Game points for coming back each day.</summary>
    [JsonPropertyName("welcomeReward")]
    public int WelcomeReward { get; set; }

    [JsonPropertyName("progressionThresholds")]
    public Dictionary<GamePassTier, PlayerTierThresholds> ProgressionThresholds { get; set; } = [];

    public override string ToString() =>
        $"gamePassRewardsActivated {GamePassRewardsActivated}. gamePointVelocityIsZero {GamePointVelocityIsZero}. "
        + $"welcomeReward {WelcomeReward}. {string.Join(" ", ProgressionThresholds)}";
}

/// <summary>What a player learns about tiers on coming into a game.</summary>
public sealed class PlayerGamePassProgressionPackage
{
    [JsonPropertyName("playerPlanetData")]
    public PlayerPlanetData PlayerPlanetData { get; set; } = new();

    [JsonPropertyName("playerTierStateCalculator")]
    public PlayerTierStateCalculator PlayerTierStateCalculator { get; set; } = new();
}
