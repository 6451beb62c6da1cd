using System.Numerics;

namespace Pavuro.Model;

/// <summary>Adds an object to the world.</summary>
/// <param name="StaysOnLeave">Whether it stays when its owner leaves.</param>
[Operation(QBOperationCodes.RegisterWorldObject)]
public sealed record RegisterWorldObject([Key(17)] WorldObjectType Type, [Key(23)] int Group, [Key(18)] DataDictionary Data,
    [Key(20)] int Owner, [Key(39)] bool StaysOnLeave, [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation,
    [Key(31)] Vector3 Scale) : IOperation;

/// <summary>Removes an object and its content.</summary>
[Operation(QBOperationCodes.UnregisterWorldObject)]
public sealed record UnregisterWorldObject([Key(22)] int Object) : IOperation<WorldObjectAnswer>;

/// <summary>The affected object, or the copy when copying.</summary>
public sealed record WorldObjectAnswer([Key(22)] int Object);

/// <summary>Sets the object that a builder is editing; 0 if there is none.</summary>
[Operation(135, Extension = true)]
public sealed record SetEditedObject([Key(22)] int Object) : IOperation;

/// <summary>An object wasn't removed, because another builder is editing its content. Sent to both builders.</summary>
[Event(115, Extension = true)]
public sealed record RemovalPrevented([Key(22)] int Object, [Key(20)] int Worker, [Key(21)] int Remover) : IEvent;

/// <summary>Something can't be added or saved, because a limit is reached.</summary>
[Event(130, Extension = true)]
public sealed record WorldFull([Key(191)] WorldLimit Limit) : IEvent;

/// <summary>The limits of a world.</summary>
public enum WorldLimit : byte
{
    Objects = 1,
    Cubes = 2,
    Links = 3,

    /// <summary>All texts and settings together.</summary>
    Data = 4,

    /// <summary>Nested groups.</summary>
    Depth = 5,

    /// <summary>Space on the server's disk. Sent to its administrators, who play on.</summary>
    Disk = 6,
}

[Event(QBEventCodes.UnregisterWorldObject)]
public sealed record WorldObjectUnregistered([Key(22)] int Object) : IEvent;

/// <summary>The position of one of the player's objects within its group.</summary>
/// <param name="Time">Server time in ms.</param>
[Operation(QBOperationCodes.UpdateWorldObject)]
public readonly record struct UpdateWorldObject([Key(22)] int Object, [Key(35)] int Time, [Key(24)] Vector3 Position,
    [Key(157)] RotationBytes Rotation, [Key(36)] TransformPackageType Type) : IOperation;

/// <inheritdoc cref="UpdateWorldObject"/>
[Event(QBEventCodes.UpdateWorldObject)]
public readonly record struct WorldObjectUpdated([Key(22)] int Object, [Key(35)] int Time, [Key(157)] RotationBytes Rotation,
    [Key(36)] TransformPackageType Type, [Key(24)] Vector3 Position) : IEvent;

/// <summary>Replaces all settings of an object.</summary>
[Operation(QBOperationCodes.UpdateWorldObjectData)]
public sealed record UpdateWorldObjectData([Key(22)] int Object, [Key(18)] DataDictionary Data) : IAnsweredOperation;

[Event(QBEventCodes.UpdateWorldObjectData)]
public sealed record WorldObjectDataUpdated([Key(22)] int Object, [Key(18)] DataDictionary Data) : IEvent;

/// <summary>Changes some settings of an object, using <see cref="CommonUtils.PartialUpdateHashtable"/>.</summary>
[Operation(QBOperationCodes.UpdateWorldObjectDataPartial)]
public sealed record UpdateWorldObjectDataPartial([Key(22)] int Object, [Key(18)] DataDictionary Data) : IOperation;

/// <inheritdoc cref="UpdateWorldObjectDataPartial"/>
[Event(QBEventCodes.UpdateWorldObjectDataPartial)]
public sealed record WorldObjectDataChanged([Key(22)] int Object, [Key(18)] DataDictionary Data) : IEvent;

/// <summary>Removes settings, using <see cref="CommonUtils.PartialRemoveFromHashtable"/>.</summary>
[Operation(QBOperationCodes.RemoveWorldObjectDataPartial)]
public sealed record RemoveWorldObjectDataPartial([Key(22)] int Object, [Key(19)] DataDictionary Names) : IOperation;

/// <inheritdoc cref="RemoveWorldObjectDataPartial"/>
[Event(QBEventCodes.RemoveWorldObjectDataPartial)]
public sealed record WorldObjectDataRemoved([Key(22)] int Object, [Key(19)] DataDictionary Names) : IEvent;

/// <summary>Changes runtime values of one of the player's objects.</summary>
[Operation(QBOperationCodes.UpdateWorldObjectRunTimeData)]
public readonly record struct UpdateWorldObjectRunTimeData([Key(22)] int Object, [Key(70)] DataDictionary Data) : IOperation;

/// <param name="Actor">The player who caused it.</param>
[Event(QBEventCodes.UpdateWorldObjectRunTimeData)]
public readonly record struct WorldObjectRunTimeDataUpdated([Key(254)] int Actor, [Key(22)] int Object,
    [Key(70)] DataDictionary Data) : IEvent;

/// <summary>Takes or releases ownership of an object, and optionally sets its position in its group.</summary>
/// <param name="Owner">The new owner's actor number; 0 for nobody.</param>
/// <param name="HasTransform">Whether position and rotation are included.</param>
/// <param name="Group">The group that the position is relative to. Another player may have moved the object to a different one.</param>
[Operation(QBOperationCodes.TransferOwnership)]
public sealed record TransferOwnership([Key(22)] int Object, [Key(20)] int Owner, [Key(84)] bool HasTransform,
    [Key(24)] Vector3? Position = null, [Key(27)] Quaternion? Rotation = null, [Key(23, Extension = true)] int? Group = null)
    : IOperation<OwnershipAnswer>;

public sealed record OwnershipAnswer([Key(22)] int Object, [Key(20)] int Owner);

/// <inheritdoc cref="TransferOwnership"/>
[Event(QBEventCodes.TransferOwnership)]
public sealed record OwnershipTransferred([Key(84)] bool HasTransform, [Key(22)] int Object, [Key(20)] int Owner,
    [Key(24)] Vector3? Position = null, [Key(27)] Quaternion? Rotation = null) : IEvent;

/// <summary>Locks or unlocks an object and its content for other builders.</summary>
[Operation(QBOperationCodes.LockHierarchy)]
public sealed record LockHierarchy([Key(22)] int Object, [Key(63)] bool Locks) : IOperation<LockAnswer>;

public sealed record LockAnswer([Key(22)] int Object, [Key(63)] bool Locks);

/// <param name="Owner">The player who has locked it; 0 for nobody.</param>
[Event(QBEventCodes.LockHierarchy)]
public sealed record HierarchyLocked([Key(22)] int Object, [Key(20)] int Owner) : IEvent;

/// <summary>Sends a message to an object on all clients, such as a hit.</summary>
/// <param name="Message">By <see cref="PackageType"/>.</param>
[Operation(QBOperationCodes.WorldObjectRPCOperation)]
public readonly record struct CallWorldObject([Key(22)] int Object, [Key(83)] ParameterTable Message) : IOperation;

/// <inheritdoc cref="CallWorldObject"/>
/// <param name="Time">
/// When an NPC was hit, in ms of the server's clock. Clients can receive the message much later, for example while they are loading.
/// </param>
[Event(QBEventCodes.WorldObjectRPCEvent)]
public readonly record struct WorldObjectCalled([Key(22)] int Object, [Key(254)] int Actor, [Key(83)] ObjectPackage Message,
    [Key(35, Extension = true)] int? Time = null) : IEvent;

/// <summary>A message to an object, by <see cref="PackageType"/>.</summary>
/// <param name="Hit">Null in messages of other types.</param>
public readonly record struct ObjectPackage([Key((byte)PackageType.Interaction)] InteractionData? Hit);

/// <summary>The aim of a player with a weapon.</summary>
[Operation(QBOperationCodes.UpdateLineOfFire)]
public readonly record struct UpdateLineOfFire([Key(22)] int Object, [Key(74)] Vector3 Origin, [Key(77)] Vector3 Direction) : IOperation;

/// <inheritdoc cref="UpdateLineOfFire"/>
[Event(QBEventCodes.UpdateLineOfFire)]
public readonly record struct LineOfFireUpdated([Key(22)] int Object, [Key(74)] Vector3 Origin, [Key(77)] Vector3 Direction) : IEvent;

/// <summary>How clients apply a received transform.</summary>
public enum TransformPackageType : byte
{
    Teleport = 0,
    Interpolate = 1,
    Stop = 2,
}
