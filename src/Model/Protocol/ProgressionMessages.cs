namespace Pavuro.Model;

/// <summary>The player has gained XP.</summary>
/// <param name="Xp">The player's total XP.</param>
/// <param name="MemberCount">The number of subscribers who increased the reward.</param>
[Event(QBEventCodes.XPReward)]
public sealed record XpRewarded([Key(220)] int Xp, [Key(219)] XPRewardType Type, [Key(85)] int Gained, [Key(209)] int MemberCount) : IEvent;

/// <summary>An older version of <see cref="XpRewarded"/>. Its values aren't read.</summary>
[Event(QBEventCodes.XPReceivedEvent)]
public sealed record XpReceived : IEvent;

/// <summary>The player can watch an ad for XP.</summary>
[Event(QBEventCodes.XPRewardedAdReady)]
public sealed record XpRewardedAdReady : IEvent;

/// <param name="IsSeen">Whether the player watched the whole ad.</param>
[Operation(QBOperationCodes.ClaimRewardedAdXP)]
public sealed record ClaimRewardedAdXp([Key(208)] bool IsSeen) : IOperation;

[Event(QBEventCodes.Reward)]
public sealed record RewardReceived([Key(143)] int Amount, [Key(145)] RewardReason Reason, [Key(144)] RewardType Type) : IEvent;

[Event(QBEventCodes.AchievementUnlockedEvent)]
public sealed record AchievementUnlocked([Key(11)] int ProfileId, [Key(129)] AchievementType Achievement) : IEvent;

/// <summary>The levels for which the player has received gold.</summary>
[Event(QBEventCodes.GoldRewardedForLevel)]
public sealed record GoldRewardedForLevel([JsonKey(245)] GoldRewardedForLevelCollection Rewards) : IEvent;

[Event(QBEventCodes.NextLevelGoldReward)]
public sealed record NextLevelGoldReward([JsonKey(245)] GoldRewardedForLevelData Reward) : IEvent;

/// <summary>Claims the gold reward for playing a new game.</summary>
[Operation(QBOperationCodes.ClaimPlayingNewGameRewardedGold)]
public sealed record ClaimPlayingNewGameRewardedGold : IAnsweredOperation;

[Operation(QBOperationCodes.ClaimGamePointWelcomeReward)]
public sealed record ClaimGamePointWelcomeReward : IOperation;

/// <summary>The player's progress in this game, and the requirements of its tiers.</summary>
/// <param name="Progression">Null for games without tiers.</param>
[Event(QBEventCodes.GetPublishedPlanetProfileData)]
public sealed record GamePassProgressionSent([JsonKey(245)] PlayerGamePassProgressionPackage? Progression) : IEvent;

/// <summary>The player's progress in this game.</summary>
[Event(QBEventCodes.PlayerPlanetData)]
public sealed record PlayerPlanetDataChanged([JsonKey(245)] PlayerPlanetData Progress) : IEvent;

/// <summary>Another player's progress.</summary>
[Event(QBEventCodes.PlayerPlanetRemote)]
public sealed record PlayerPlanetDataRemoteChanged([JsonKey(245)] PlayerPlanetDataRemote Progress, [Key(254)] int Actor) : IEvent;

/// <summary>Resets the player's progress in this game.</summary>
[Operation(QBOperationCodes.ResetPlayerPlanetData)]
public sealed record ResetPlayerPlanetData : IOperation;

/// <summary>The requirements of the tiers have changed.</summary>
[Event(QBEventCodes.PlayerTierStateCalculatorChanged)]
public sealed record PlayerTierStateCalculatorChanged([JsonKey(245)] PlayerTierStateCalculator Calculator) : IEvent;

/// <summary>Sets the tier that a builder wants to test.</summary>
[Operation(QBOperationCodes.SetGamePassTierOperation)]
public sealed record SetGamePassTier([Key(245)] GamePassTier Tier) : IOperation;

[Operation(QBOperationCodes.SetGamePassTierToSeenOperation)]
public sealed record SetGamePassTierToSeen([Key(245)] GamePassTier Tier) : IOperation;

[Operation(QBOperationCodes.TogglePreviewTierOperation)]
public sealed record TogglePreviewTier : IOperation;

/// <summary>Requests the high scores, which are sent as <see cref="HighScoresSent"/>.</summary>
[Operation(QBOperationCodes.GetHighScoreList)]
public sealed record GetHighScoreList : IOperation;

/// <summary>The ranks around the player's own.</summary>
[Event(QBEventCodes.HighScores)]
public sealed record HighScoresSent([JsonKey(245)] HighScoreDatas Scores) : IEvent;

[Operation(QBOperationCodes.GetTopHighScoreList)]
public sealed record GetTopHighScoreList : IOperation;

[Event(QBEventCodes.TopHighScores)]
public sealed record TopHighScoresSent([JsonKey(245)] HighScoreDatas Scores) : IEvent;

/// <summary>The earnings of the player's own games.</summary>
[Event(QBEventCodes.GetProjectEarnings)]
public sealed record ProjectEarningsSent([JsonKey(245)] ProjectEarningsReport Report) : IEvent;

[Operation(QBOperationCodes.SetEarningsReportToSeenOperation)]
public sealed record SetEarningsReportToSeen : IOperation;

/// <summary>The fraction of earnings that the service keeps.</summary>
[Event(QBEventCodes.GetPavuroVat)]
public sealed record PavuroVatSent([JsonKey(245)] PavuroVatValues Values) : IEvent;

/// <param name="BaseXpBonus">In percent.</param>
[Event(QBEventCodes.GetSubscriptionPerksData)]
public sealed record SubscriptionPerksSent([Key(245)] int BaseXpBonus) : IEvent;

/// <summary>The player continues after dying without their boosters.</summary>
/// <param name="Kept">Boosters that didn't end with the player's life. Null for none.</param>
[Operation(126, Extension = true)]
public sealed record LoseBoosters([Key(95, Extension = true)] string[]? Kept = null) : IOperation;

public sealed partial record PlayerRecord
{
    [JsonKey(223)] public PlayerPlanetDataRemote PlanetData { get; set; } = new();
}

public sealed partial record PlayModeSetup
{
    /// <summary>The keys of the joining player's active boosters, which they have bought in this game.</summary>
    [Key(95, Extension = true)] public string[]? Boosters { get; set; }
}
