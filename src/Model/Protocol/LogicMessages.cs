namespace Pavuro.Model;

/// <summary>Allows clients to compute another second of logic, at their own pace.</summary>
[Event(QBEventCodes.LogicFrame)]
public sealed record LogicFrame : IEvent;

/// <summary>
/// Tells clients to compute all logic frames up to a point in time immediately. Other events are applied between the frames before and
/// after it, so they happen at the same logic time everywhere.
/// </summary>
/// <param name="Time">Logic time in ms.</param>
[Event(QBEventCodes.LogicFastForwardEventImmediate)]
public readonly record struct LogicFastForwardImmediate([Key(35)] int Time) : IEvent;

/// <summary>Tells clients to catch up to a point in time, at ten times the normal speed.</summary>
/// <param name="Time">Logic time in ms.</param>
[Event(QBEventCodes.LogicFastForward)]
public sealed record LogicFastForward([Key(35)] int Time) : IEvent;

/// <summary>An object was triggered or released.</summary>
/// <param name="Time">Logic time in ms.</param>
[Event(QBEventCodes.LogicObjectFiringStateChange)]
public sealed record FiringStateChanged([Key(35)] int Time, [Key(22)] int Object, [Key(204)] bool Fires) : IEvent;

/// <param name="Objects">The avatar that delivered the item, and the target.</param>
[Event(QBEventCodes.CollectTheItemDropOff)]
public sealed record CollectTheItemDroppedOff([Key(35)] int Time, [Key(72)] int[] Objects) : IEvent;

/// <summary>Requests to trigger or release an object.</summary>
[Operation(QBOperationCodes.LogicActivateRequest)]
public sealed record LogicActivateRequest([Key(22)] int Object, [Key(204)] bool Activate) : IOperation;

/// <summary>Restarts the logic of all objects that are linked with an object.</summary>
[Operation(QBOperationCodes.ResetLogicChunk)]
public sealed record ResetLogicChunk([Key(22)] int Object) : IOperation;

/// <inheritdoc cref="ResetLogicChunk"/>
[Event(QBEventCodes.ResetLogicChunk)]
public sealed record LogicChunkReset([Key(22)] int Object) : IEvent;

/// <summary>Reports that one of the player's objects has entered a volume.</summary>
/// <param name="Objects">The volume and the visitor.</param>
[Operation(QBOperationCodes.TriggerBoxEnter)]
public readonly record struct EnterTriggerBox([Key(22)] int[] Objects) : IOperation;

/// <inheritdoc cref="EnterTriggerBox"/>
[Operation(QBOperationCodes.TriggerBoxExit)]
public readonly record struct ExitTriggerBox([Key(22)] int[] Objects) : IOperation;

/// <summary>An object has entered a volume.</summary>
[Event(QBEventCodes.TriggerBoxEnter)]
public sealed record TriggerBoxEntered([Key(22)] int Object, [Key(254)] int Actor) : IEvent;

[Event(QBEventCodes.TriggerBoxExit)]
public sealed record TriggerBoxExited([Key(22)] int Object, [Key(254)] int Actor) : IEvent;

/// <summary>A volume is no longer empty.</summary>
/// <param name="Actor">The first visitor.</param>
[Event(QBEventCodes.TriggerBoxStayBegin)]
public sealed record TriggerBoxStayBegun([Key(22)] int Object, [Key(254)] int Actor) : IEvent;

/// <summary>The last visitor has left a volume.</summary>
[Event(QBEventCodes.TriggerBoxStayEnd)]
public sealed record TriggerBoxStayEnded([Key(22)] int Object) : IEvent;

public abstract partial record ModeSetup
{
    /// <summary>The logic time of the world snapshot, in ms.</summary>
    [Key(35)] public int LogicTime { get; set; }
}
