using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>How far a player has come in a game, as the player may know it.</summary>
public sealed class PlayerPlanetData
{
    [JsonPropertyName("highScoreGamePoints")]
    public int HighScoreGamePoints { get; set; }

    /// <summary>The place among the high scores.</summary>
    [JsonPropertyName("rank")]
    public int Rank { get; set; }

    /// <summary>The points that count toward tiers.</summary>
    [JsonPropertyName("progressionGamePoints")]
    public int ProgressionGamePoints { get; set; }

    [JsonPropertyName("playtime")]
    public TimeSpan Playtime { get; set; }

    [JsonPropertyName("gamePassTier")]
    public GamePassTier GamePassTier { get; set; }

    [JsonPropertyName("playerPlanetMetaData")]
    public PlayerPlanetMetaDataClient PlayerPlanetMetaData { get; set; } = new();

    /// <summary>Nobody does by tiers of his own game.</summary>
    [JsonPropertyName("earnsExperience")]
    public bool EarnsExperience { get; set; } = true;

    /// <summary>The tiers whose experience he has got: no more than he can earn in a week. Null where it comes with each.</summary>
    [JsonPropertyName("rewardedTiers")]
    public List<GamePassTier>? RewardedTiers { get; set; }

    /// <summary>A tier to try for a while; the lowest for none.</summary>
    [JsonPropertyName("previewGamePassTier")]
    public GamePassTier PreviewGamePassTier { get; set; }

    public bool IsRewarded(GamePassTier tier) => RewardedTiers?.Contains(tier) ?? GamePassTier >= tier;

    /// <summary>Of the tiers that he has and tries.</summary>
    public GamePassTier GetGamePassTierWithPreview() => PreviewGamePassTier > GamePassTier ? PreviewGamePassTier : GamePassTier;

    /// <summary>A tier was bought, and with it the game points that he lacked for it.</summary>
    public void UpdateWithPurchase(int deltaGamePoints, GamePassTier tier)
    {
        GamePassTier = tier;
        ProgressionGamePoints += deltaGamePoints;
    }

    public override string ToString() => $"rank {Rank}. highScoreGamePoints {HighScoreGamePoints}. gamePoints {ProgressionGamePoints}. "
        + $"gamePassTier {GamePassTier}. previewGamePassTier {PreviewGamePassTier}. playtime {Playtime}. PlayerPlanetMetaData {PlayerPlanetMetaData}";
}

/// <summary>How far a player has come in a game, as all others may know it.</summary>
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

/// <summary>What a player has seen and claimed in a game.</summary>
public sealed class PlayerPlanetMetaDataClient
{
    /// <summary>The highest tier of which the player has been told that it is his.</summary>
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
