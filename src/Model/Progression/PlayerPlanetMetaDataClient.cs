using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What a player has seen and claimed in a game.</summary>
public sealed class PlayerPlanetMetaDataClient
{
    /// <summary>The highest tier of which the player has been told that it is his.</summary>
    [JsonPropertyName("gamePassTierSeen")]
    public GamePassTier GamePassTierSeen { get; set; }

    [JsonPropertyName("welcomeRewardClaimed")]
    public bool WelcomeRewardClaimed { get; set; }

    [JsonPropertyName("lastDailyWelcomeRewardClaim")]
    public DateTime LastDailyWelcomeRewardClaim { get; set; }

    public override string ToString() =>
        $"gamePassTierSeen: {GamePassTierSeen}\nwelcomeRewardClaimed: {WelcomeRewardClaimed}\nlastDailyWelcomeRewardClaim: {LastDailyWelcomeRewardClaim}";
}
