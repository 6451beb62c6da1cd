namespace Pavuro.Model;

/// <summary>The player has gained experience.</summary>
/// <param name="Xp">All that he has now.</param>
/// <param name="MemberCount">How many subscribers were there to raise the gain.</param>
[Event(QBEventCodes.XPReward)]
public sealed record XpRewarded([Key(220)] int Xp, [Key(219)] XPRewardType Type, [Key(85)] int Gained, [Key(209)] int MemberCount) : IEvent;

/// <summary>As <see cref="XpRewarded"/>, from an earlier time; nobody reads what stands here.</summary>
[Event(QBEventCodes.XPReceivedEvent)]
public sealed record XpReceived : IEvent;

/// <summary>The player can earn experience by an advertisement.</summary>
[Event(QBEventCodes.XPRewardedAdReady)]
public sealed record XpRewardedAdReady : IEvent;

/// <param name="IsSeen">Whether the advertisement was seen to its end.</param>
[Operation(QBOperationCodes.ClaimRewardedAdXP)]
public sealed record ClaimRewardedAdXp([Key(208)] bool IsSeen) : IOperation;

[Event(QBEventCodes.Reward)]
public sealed record RewardReceived([Key(143)] int Amount, [Key(145)] RewardReason Reason, [Key(144)] RewardType Type) : IEvent;

[Event(QBEventCodes.AchievementUnlockedEvent)]
public sealed record AchievementUnlocked([Key(11)] int ProfileId, [Key(129)] AchievementType Achievement) : IEvent;

/// <summary>The levels for which the player has got gold.</summary>
[Event(QBEventCodes.GoldRewardedForLevel)]
public sealed record GoldRewardedForLevel([JsonKey(245)] GoldRewardedForLevelCollection Rewards) : IEvent;

[Event(QBEventCodes.NextLevelGoldReward)]
public sealed record NextLevelGoldReward([JsonKey(245)] GoldRewardedForLevelData Reward) : IEvent;

/// <summary>The player has played a game that was new to him and earns gold.</summary>
[Operation(QBOperationCodes.ClaimPlayingNewGameRewardedGold)]
public sealed record ClaimPlayingNewGameRewardedGold : IAnsweredOperation;

[Operation(QBOperationCodes.ClaimGamePointWelcomeReward)]
public sealed record ClaimGamePointWelcomeReward : IOperation;

/// <summary>How far the player has come in this game, and what its tiers ask for.</summary>
/// <param name="Progression">None for a game without tiers.</param>
[Event(QBEventCodes.GetPublishedPlanetProfileData)]
public sealed record GamePassProgressionTold([JsonKey(245)] PlayerGamePassProgressionPackage? Progression) : IEvent;

/// <summary>How far the player has come in this game.</summary>
[Event(QBEventCodes.PlayerPlanetData)]
public sealed record PlayerPlanetDataChanged([JsonKey(245)] PlayerPlanetData Progress) : IEvent;

/// <summary>How far somebody else has come.</summary>
[Event(QBEventCodes.PlayerPlanetRemote)]
public sealed record PlayerPlanetDataRemoteChanged([JsonKey(245)] PlayerPlanetDataRemote Progress, [Key(254)] int Actor) : IEvent;

/// <summary>Forgets how far the player has come in this game.</summary>
[Operation(QBOperationCodes.ResetPlayerPlanetData)]
public sealed record ResetPlayerPlanetData : IOperation;

/// <summary>What the tiers ask for has changed.</summary>
[Event(QBEventCodes.PlayerTierStateCalculatorChanged)]
public sealed record PlayerTierStateCalculatorChanged([JsonKey(245)] PlayerTierStateCalculator Calculator) : IEvent;

/// <summary>Lets a builder try a tier out.</summary>
[Operation(QBOperationCodes.SetGamePassTierOperation)]
public sealed record SetGamePassTier([Key(245)] GamePassTier Tier) : IOperation;

[Operation(QBOperationCodes.SetGamePassTierToSeenOperation)]
public sealed record SetGamePassTierToSeen([Key(245)] GamePassTier Tier) : IOperation;

[Operation(QBOperationCodes.TogglePreviewTierOperation)]
public sealed record TogglePreviewTier : IOperation;

/// <summary>Asks for the best of this game; they come as <see cref="HighScoresTold"/>.</summary>
[Operation(QBOperationCodes.GetHighScoreList)]
public sealed record GetHighScoreList : IOperation;

/// <summary>The places around the player's own.</summary>
[Event(QBEventCodes.HighScores)]
public sealed record HighScoresTold([JsonKey(245)] HighScoreDatas Scores) : IEvent;

[Operation(QBOperationCodes.GetTopHighScoreList)]
public sealed record GetTopHighScoreList : IOperation;

[Event(QBEventCodes.TopHighScores)]
public sealed record TopHighScoresTold([JsonKey(245)] HighScoreDatas Scores) : IEvent;

/// <summary>What the player's own games have earned.</summary>
[Event(QBEventCodes.GetProjectEarnings)]
public sealed record ProjectEarningsTold([JsonKey(245)] ProjectEarningsReport Report) : IEvent;

[Operation(QBOperationCodes.SetEarningsReportToSeenOperation)]
public sealed record SetEarningsReportToSeen : IOperation;

/// <summary>What the service keeps of earnings.</summary>
[Event(QBEventCodes.GetPavuroVat)]
public sealed record PavuroVatTold([JsonKey(245)] PavuroVatValues Values) : IEvent;

/// <param name="BaseXpBonus">In percent.</param>
[Event(QBEventCodes.GetSubscriptionPerksData)]
public sealed record SubscriptionPerksTold([Key(245)] int BaseXpBonus) : IEvent;

/// <summary>The player goes on after his death without what he had more of.</summary>
[Operation(126, Extension = true)]
public sealed record LoseBoosters : IOperation;

public sealed partial record PlayerRecord
{
    [JsonKey(223)] public PlayerPlanetDataRemote PlanetData { get; set; } = new();
}

public sealed partial record PlayModeSetup
{
    /// <summary>What the joiner has more of still, as he has bought it here: the keys of boosters.</summary>
    [Key(95, Extension = true)] public string[]? Boosters { get; set; }
}
