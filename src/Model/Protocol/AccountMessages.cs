namespace Pavuro.Model;

/// <summary>What the account remembers between sessions.</summary>
/// <param name="IsOk">Whether it could be read; if not, nothing else stands here.</param>
/// <param name="Highlights">What the player hasn't looked at yet, by number.</param>
/// <param name="GameRewardsGold">Whether playing this game earns gold.</param>
[Event(QBEventCodes.GetProfileMetaData)]
public sealed record ProfileMetaDataTold([Key(208)] bool IsOk, [JsonKey(207)] ProfileMetaData? MetaData,
    [JsonKey(245)] Dictionary<int, AvailableHighlightData>? Highlights, [Key(196)] bool? GameRewardsGold) : IEvent;

/// <summary>Something has happened to the player for the first time.</summary>
[Operation(QBOperationCodes.SetFirstTimeEvent)]
public sealed record SetFirstTimeEvent([Key(191)] FirstTimeEvent Happened) : IOperation<FirstTimeEventAnswer>;

/// <param name="Reward">What the player gets for it.</param>
public sealed record FirstTimeEventAnswer([Key(191)] FirstTimeEvent Happened, [Key(219)] XPRewardType Reward);

[Operation(QBOperationCodes.OverrideFirstTimeEvent)]
public sealed record OverrideFirstTimeEvent([Key(191)] FirstTimeEvent Happened, [Key(208)] bool Value) : IOperation;

[Operation(QBOperationCodes.ResetFirstTimeEvents)]
public sealed record ResetFirstTimeEvents([Key(208)] bool Value) : IOperation;

/// <summary>The player has looked at something new.</summary>
[Operation(QBOperationCodes.SetHighlightToSeen)]
public sealed record SetHighlightToSeen([Key(191)] int Highlight) : IOperation;

[Operation(QBOperationCodes.ResetHighlights)]
public sealed record ResetHighlights : IOperation;

[Operation(QBOperationCodes.SetMouseSensitivity)]
public sealed record SetMouseSensitivity([Key(216)] float Sensitivity) : IOperation;

/// <summary>Asks which skies and weathers there are.</summary>
[Operation(QBOperationCodes.GetThemesData)]
public sealed record GetThemesData : IOperation<ThemesAnswer>;

public sealed record ThemesAnswer([JsonKey(207)] ThemeData[] Themes);

public sealed partial record JoinAnswer
{
    [Key(212)] public bool ThemesEnabled { get; set; }
}
