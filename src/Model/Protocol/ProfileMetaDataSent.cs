namespace Pavuro.Model;

/// <summary>The account data that is stored between sessions.</summary>
/// <param name="IsOk">Whether the data could be loaded. If not, all other values are missing.</param>
/// <param name="Highlights">The highlights that the player hasn't seen yet, by id.</param>
/// <param name="GameRewardsGold">Whether playing this game earns gold.</param>
[Event(QBEventCodes.GetProfileMetaData)]
public sealed record ProfileMetaDataSent([Key(208)] bool IsOk, [JsonKey(207)] ProfileMetaData? MetaData,
    [JsonKey(245)] Dictionary<int, AvailableHighlightData>? Highlights, [Key(196)] bool? GameRewardsGold) : IEvent;

/// <summary>Reports that an event has occurred for the first time.</summary>
[Operation(QBOperationCodes.SetFirstTimeEvent)]
public sealed record SetFirstTimeEvent([Key(191)] FirstTimeEvent Happened) : IOperation<FirstTimeEventAnswer>;

/// <param name="Reward">The XP reward for the event.</param>
public sealed record FirstTimeEventAnswer([Key(191)] FirstTimeEvent Happened, [Key(219)] XPRewardType Reward);

[Operation(QBOperationCodes.OverrideFirstTimeEvent)]
public sealed record OverrideFirstTimeEvent([Key(191)] FirstTimeEvent Happened, [Key(208)] bool Value) : IOperation;

[Operation(QBOperationCodes.ResetFirstTimeEvents)]
public sealed record ResetFirstTimeEvents([Key(208)] bool Value) : IOperation;

/// <summary>Reports that the player has seen a highlight.</summary>
[Operation(QBOperationCodes.SetHighlightToSeen)]
public sealed record SetHighlightToSeen([Key(191)] int Highlight) : IOperation;

[Operation(QBOperationCodes.ResetHighlights)]
public sealed record ResetHighlights : IOperation;

[Operation(QBOperationCodes.SetMouseSensitivity)]
public sealed record SetMouseSensitivity([Key(216)] float Sensitivity) : IOperation;

/// <summary>Requests the available themes.</summary>
[Operation(QBOperationCodes.GetThemesData)]
public sealed record GetThemesData : IOperation<ThemesAnswer>;

public sealed record ThemesAnswer([JsonKey(207)] ThemeData[] Themes);

public sealed partial record JoinAnswer
{
    [Key(212)] public bool ThemesEnabled { get; set; }
}
