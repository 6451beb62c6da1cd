using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>A player's progress in a game, as sent to that player.</summary>
public sealed class PlayerPlanetData
{
    [JsonPropertyName("highScoreGamePoints")]
    public int HighScoreGamePoints { get; set; }

    /// <summary>The rank in the high scores.</summary>
    [JsonPropertyName("rank")]
    public int Rank { get; set; }

    /// <summary>The crystals that count toward tiers.</summary>
    [JsonPropertyName("progressionGamePoints")]
    public int ProgressionGamePoints { get; set; }

    [JsonPropertyName("playtime")]
    public TimeSpan Playtime { get; set; }

    [JsonPropertyName("gamePassTier")]
    public GamePassTier GamePassTier { get; set; }

    [JsonPropertyName("playerPlanetMetaData")]
    public PlayerPlanetMetaDataClient PlayerPlanetMetaData { get; set; } = new();

    /// <summary>False in the player's own games.</summary>
    [JsonPropertyName("earnsExperience")]
    public bool EarnsExperience { get; set; } = true;

    /// <summary>
    /// The tiers whose XP reward the player has received, which is limited per week. Null if each tier immediately gives its reward.
    /// </summary>
    [JsonPropertyName("rewardedTiers")]
    public List<GamePassTier>? RewardedTiers { get; set; }

    /// <summary>The tier that the player is testing, or the lowest one.</summary>
    [JsonPropertyName("previewGamePassTier")]
    public GamePassTier PreviewGamePassTier { get; set; }

    public bool IsRewarded(GamePassTier tier) => RewardedTiers?.Contains(tier) ?? GamePassTier >= tier;

    /// <summary>The higher one of the unlocked and the tested tier.</summary>
    public GamePassTier GetGamePassTierWithPreview() => PreviewGamePassTier > GamePassTier ? PreviewGamePassTier : GamePassTier;

    /// <summary>Applies the purchase of a tier, which includes the missing crystals.</summary>
    public void UpdateWithPurchase(int deltaGamePoints, GamePassTier tier)
    {
        GamePassTier = tier;
        ProgressionGamePoints += deltaGamePoints;
    }

    public override string ToString() => $"rank {Rank}. highScoreGamePoints {HighScoreGamePoints}. gamePoints {ProgressionGamePoints}. "
        + $"gamePassTier {GamePassTier}. previewGamePassTier {PreviewGamePassTier}. playtime {Playtime}. PlayerPlanetMetaData {PlayerPlanetMetaData}";
}

/// <summary>A player's progress in a game, as sent to other players.</summary>
public sealed class PlayerPlanetDataRemote
{
    public PlayerPlanetDataRemote() { }

    public PlayerPlanetDataRemote(int highScoreGamePoints, GamePassTier gamePassTier)
    {
        HighScoreGamePoints = highScoreGamePoints;
        GamePassTier = gamePassTier;
    }

    [JsonPropertyName("highScoreGamePoints")]
    public int HighScoreGamePoints { get; set; }

    [JsonPropertyName("gamePassTier")]
    public GamePassTier GamePassTier { get; set; }

    public override string ToString() => $"highScoreGamePoints {HighScoreGamePoints}. gamePassTier {GamePassTier}.";
}

/// <summary>The notifications that a player has seen and the rewards that they have claimed in a game.</summary>
public sealed class PlayerPlanetMetaDataClient
{
    /// <summary>The highest tier for which the player has seen the notification.</summary>
    [JsonPropertyName("gamePassTierSeen")]
    public GamePassTier GamePassTierSeen { get; set; }

    [JsonPropertyName("welcomeRewardClaimed")]
    public bool WelcomeRewardClaimed { get; set; }

    /// <summary>In UTC.</summary>
    [JsonPropertyName("lastDailyWelcomeRewardClaim")]
    public DateTime LastDailyWelcomeRewardClaim { get; set; }

    public bool DailyWelcomeRewardClaimedToday() => LastDailyWelcomeRewardClaim.Date == DateTime.UtcNow.Date;

    public override string ToString() =>
        $"gamePassTierSeen: {GamePassTierSeen}\nwelcomeRewardClaimed: {WelcomeRewardClaimed}\nlastDailyWelcomeRewardClaim: {LastDailyWelcomeRewardClaim}";
}
