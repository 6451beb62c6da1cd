namespace Pavuro.Model;

/// <summary>A round has started or ended.</summary>
/// <param name="Start">Server time in ms.</param>
/// <param name="Duration">In ms.</param>
[Event(QBEventCodes.GameStateChange)]
public sealed record GameStateChanged([Key(65)] QBGameStateType State, [Key(67)] int Start, [Key(66)] int Duration) : IEvent;

/// <summary>The round has a winner. Clients determine the winner from the scores.</summary>
[Event(QBEventCodes.PostWinnerReport)]
public sealed record WinnerReported : IEvent;

/// <summary>A player's score has changed.</summary>
/// <param name="OtherActor">The other player involved; -1 for nobody.</param>
/// <param name="IsIncrement">Whether to add the value to the score instead of replacing it.</param>
[Event(QBEventCodes.UpdateGameStat)]
public readonly record struct GameStatUpdated([Key(254)] int Actor, [Key(89)] QBTeam Team, [Key(159)] GameStatCounterType Type,
    [Key(160)] int Value, [Key(161)] int OtherActor, [Key(162)] bool CountsForTeam, [Key(163)] bool IsIncrement) : IEvent;

/// <summary>All scores of one statistic.</summary>
[Event(QBEventCodes.UpdateGameStatType)]
public sealed record GameStatTypeUpdated([Key(158)] byte[] Statistics) : IEvent;

/// <summary>The coin boost has started or ended.</summary>
[Event(QBEventCodes.GameBoostEvent)]
public sealed record GameBoostChanged([Key(183)] bool IsBoosted) : IEvent;

/// <summary>A pickup is available, or was taken.</summary>
[Event(QBEventCodes.PickupItemStateChange)]
public readonly record struct PickupItemStateChanged([Key(71)] PickupItemState State, [Key(22)] int Object, [Key(254)] int Actor) : IEvent;

[Event(QBEventCodes.CollectiblePickedUp)]
public sealed record CollectiblePickedUp([Key(254)] int Actor, [Key(22)] int Object) : IEvent;

/// <summary>The crystals that the player had already taken in this round before rejoining.</summary>
[Event(117, Extension = true)]
public sealed record CrystalsTaken([Key(72)] int[] Objects) : IEvent;

/// <summary>Reports that the player has reached a flag.</summary>
[Operation(QBOperationCodes.ReportCaptureFlag)]
public sealed record ReportCaptureFlag([Key(191)] int Flag) : IOperation;

/// <summary>Reports the result of a time attack run.</summary>
/// <param name="Time">The duration of the run in ms.</param>
[Operation(QBOperationCodes.ReportReachedTimeAttackFlag)]
public sealed record ReportReachedTimeAttackFlag([Key(35)] int Time, [Key(191)] int Flag) : IOperation;

public abstract partial record ModeSetup
{
    [Key(65)] public QBGameStateType? RoundState { get; set; }

    /// <summary>Server time in ms.</summary>
    [Key(67)] public int? RoundStart { get; set; }

    [Key(66)] public int? RoundDuration { get; set; }

    /// <summary>The scores of the round.</summary>
    [Key(158)] public byte[]? Statistics { get; set; }

    /// <summary>When the world's day started, which is the start of the current or last round. Server time in ms.</summary>
    [Key(192, Extension = true)] public int? DayStart { get; set; }

    /// <summary>The same in ms since 1970.</summary>
    [Key(193, Extension = true)] public long? DayStartTime { get; set; }
}
