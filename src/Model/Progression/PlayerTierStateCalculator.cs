using System.Text.Json.Serialization;

namespace Pavuro.Model;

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

    public override string ToString() => $"gamePassRewardsActivated {GamePassRewardsActivated}. gamePointVelocityIsZero {GamePointVelocityIsZero}. "
        + $"welcomeReward {WelcomeReward}. {string.Join(" ", ProgressionThresholds)}";
}
