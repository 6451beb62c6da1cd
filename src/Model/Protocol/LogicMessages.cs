namespace Pavuro.Model;

/// <summary>Lets all compute another second of the logic, each at his own pace.</summary>
[Event(QBEventCodes.LogicFrame)]
public sealed record LogicFrame : IEvent;

/// <summary>
/// Lets all compute the logic's frames up to a moment at once. Whatever else is told belongs between the frames before and after it: so
/// everybody does it at the same moment of the logic's time.
/// </summary>
/// <param name="Time">In ms of logic time.</param>
[Event(QBEventCodes.LogicFastForwardEventImmediate)]
public readonly record struct LogicFastForwardImmediate([Key(35)] int Time) : IEvent;

/// <summary>Lets all catch up with a moment, ten times as fast as usual.</summary>
/// <param name="Time">In ms of logic time.</param>
[Event(QBEventCodes.LogicFastForward)]
public sealed record LogicFastForward([Key(35)] int Time) : IEvent;

/// <summary>An object fires, or no longer does.</summary>
/// <param name="Time">In ms of logic time.</param>
[Event(QBEventCodes.LogicObjectFiringStateChange)]
public sealed record FiringStateChanged([Key(35)] int Time, [Key(22)] int Object, [Key(204)] bool Fires) : IEvent;

/// <param name="Objects">Who brought it, and where it was dropped.</param>
[Event(QBEventCodes.CollectTheItemDropOff)]
public sealed record CollectTheItemDroppedOff([Key(35)] int Time, [Key(72)] int[] Objects) : IEvent;

/// <summary>Asks for an object to fire, or no longer to.</summary>
[Operation(QBOperationCodes.LogicActivateRequest)]
public sealed record LogicActivateRequest([Key(22)] int Object, [Key(204)] bool Activate) : IOperation;

/// <summary>Lets everything that is linked with an object start afresh.</summary>
[Operation(QBOperationCodes.ResetLogicChunk)]
public sealed record ResetLogicChunk([Key(22)] int Object) : IOperation;

/// <inheritdoc cref="ResetLogicChunk"/>
[Event(QBEventCodes.ResetLogicChunk)]
public sealed record LogicChunkReset([Key(22)] int Object) : IEvent;

/// <summary>Something of the player's has come into a volume.</summary>
/// <param name="Objects">The volume, and what came.</param>
[Operation(QBOperationCodes.TriggerBoxEnter)]
public readonly record struct EnterTriggerBox([Key(22)] int[] Objects) : IOperation;

/// <inheritdoc cref="EnterTriggerBox"/>
[Operation(QBOperationCodes.TriggerBoxExit)]
public readonly record struct ExitTriggerBox([Key(22)] int[] Objects) : IOperation;

/// <summary>Somebody has come into a volume.</summary>
[Event(QBEventCodes.TriggerBoxEnter)]
public sealed record TriggerBoxEntered([Key(22)] int Object, [Key(254)] int Actor) : IEvent;

[Event(QBEventCodes.TriggerBoxExit)]
public sealed record TriggerBoxExited([Key(22)] int Object, [Key(254)] int Actor) : IEvent;

/// <summary>A volume isn't empty any more.</summary>
/// <param name="Actor">Who came first.</param>
[Event(QBEventCodes.TriggerBoxStayBegin)]
public sealed record TriggerBoxStayBegun([Key(22)] int Object, [Key(254)] int Actor) : IEvent;

/// <summary>The last one has left a volume.</summary>
[Event(QBEventCodes.TriggerBoxStayEnd)]
public sealed record TriggerBoxStayEnded([Key(22)] int Object) : IEvent;

public abstract partial record ModeSetup
{
    /// <summary>The moment of the logic at which the world is handed over, in ms.</summary>
    [Key(35)] public int LogicTime { get; set; }
}
