using System.Numerics;

namespace Pavuro.Model;

/// <summary>Puts an object into the world as it stands here.</summary>
/// <param name="StaysOnLeave">Whether it stays when its owner leaves.</param>
[Operation(QBOperationCodes.RegisterWorldObject)]
public sealed record RegisterWorldObject([Key(17)] WorldObjectType Type, [Key(23)] int Group, [Key(18)] DataDictionary Data,
    [Key(20)] int Owner, [Key(39)] bool StaysOnLeave, [Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation,
    [Key(31)] Vector3 Scale) : IOperation;

/// <summary>Removes an object with all that is in it.</summary>
[Operation(QBOperationCodes.UnregisterWorldObject)]
public sealed record UnregisterWorldObject([Key(22)] int Object) : IOperation<WorldObjectAnswer>;

/// <summary>The object that an operation was about, or, after copying, the copy.</summary>
public sealed record WorldObjectAnswer([Key(22)] int Object);

/// <summary>A builder changes a model from now on, or what lies in a group. 0: neither.</summary>
[Operation(135, Extension = true)]
public sealed record WorkInside([Key(22)] int Object) : IOperation;

/// <summary>An object stays, because somebody is at work inside of it. He and whoever wanted to remove it are told.</summary>
[Event(115, Extension = true)]
public sealed record RemovalPrevented([Key(22)] int Object, [Key(20)] int Worker, [Key(21)] int Remover) : IEvent;

/// <summary>Something can't be added or saved, because a limit is reached.</summary>
[Event(130, Extension = true)]
public sealed record WorldFull([Key(191)] WorldLimit Limit) : IEvent;

/// <summary>Of what there is an end in a world.</summary>
public enum WorldLimit : byte
{
    Things = 1,
    Cubes = 2,
    Links = 3,

    /// <summary>All texts and settings together.</summary>
    Data = 4,

    /// <summary>Groups within each other.</summary>
    Depth = 5,

    /// <summary>Space on the server's disk. Sent to its administrators, who play on.</summary>
    Disk = 6,
}

[Event(QBEventCodes.UnregisterWorldObject)]
public sealed record WorldObjectUnregistered([Key(22)] int Object) : IEvent;

/// <summary>Where one of the player's objects is, within its group.</summary>
/// <param name="Time">In ms of the server's clock.</param>
[Operation(QBOperationCodes.UpdateWorldObject)]
public readonly record struct UpdateWorldObject([Key(22)] int Object, [Key(35)] int Time, [Key(24)] Vector3 Position,
    [Key(157)] RotationBytes Rotation, [Key(36)] TransformPackageType Type) : IOperation;

/// <inheritdoc cref="UpdateWorldObject"/>
[Event(QBEventCodes.UpdateWorldObject)]
public readonly record struct WorldObjectUpdated([Key(22)] int Object, [Key(35)] int Time, [Key(157)] RotationBytes Rotation,
    [Key(36)] TransformPackageType Type, [Key(24)] Vector3 Position) : IEvent;

/// <summary>Replaces all that an object is set to.</summary>
[Operation(QBOperationCodes.UpdateWorldObjectData)]
public sealed record UpdateWorldObjectData([Key(22)] int Object, [Key(18)] DataDictionary Data) : IAnsweredOperation;

[Event(QBEventCodes.UpdateWorldObjectData)]
public sealed record WorldObjectDataUpdated([Key(22)] int Object, [Key(18)] DataDictionary Data) : IEvent;

/// <summary>Changes some of what an object is set to, by the rules of <see cref="CommonUtils.PartialUpdateHashtable"/>.</summary>
[Operation(QBOperationCodes.UpdateWorldObjectDataPartial)]
public sealed record UpdateWorldObjectDataPartial([Key(22)] int Object, [Key(18)] DataDictionary Data) : IOperation;

/// <inheritdoc cref="UpdateWorldObjectDataPartial"/>
[Event(QBEventCodes.UpdateWorldObjectDataPartial)]
public sealed record WorldObjectDataChanged([Key(22)] int Object, [Key(18)] DataDictionary Data) : IEvent;

/// <summary>Removes settings, by the rules of <see cref="CommonUtils.PartialRemoveFromHashtable"/>.</summary>
[Operation(QBOperationCodes.RemoveWorldObjectDataPartial)]
public sealed record RemoveWorldObjectDataPartial([Key(22)] int Object, [Key(19)] DataDictionary Names) : IOperation;

/// <inheritdoc cref="RemoveWorldObjectDataPartial"/>
[Event(QBEventCodes.RemoveWorldObjectDataPartial)]
public sealed record WorldObjectDataRemoved([Key(22)] int Object, [Key(19)] DataDictionary Names) : IEvent;

/// <summary>Tells which runtime values of one of the player's objects have changed.</summary>
[Operation(QBOperationCodes.UpdateWorldObjectRunTimeData)]
public readonly record struct UpdateWorldObjectRunTimeData([Key(22)] int Object, [Key(70)] DataDictionary Data) : IOperation;

/// <param name="Actor">Whose doing it was.</param>
[Event(QBEventCodes.UpdateWorldObjectRunTimeData)]
public readonly record struct WorldObjectRunTimeDataUpdated([Key(254)] int Actor, [Key(22)] int Object,
    [Key(70)] DataDictionary Data) : IEvent;

/// <summary>Takes an object over, or gives it up, and may say where it stays within its group.</summary>
/// <param name="Owner">The actor who is to have it; 0 for nobody.</param>
/// <param name="HasTransform">Whether position and rotation follow.</param>
[Operation(QBOperationCodes.TransferOwnership)]
public sealed record TransferOwnership([Key(22)] int Object, [Key(20)] int Owner, [Key(84)] bool HasTransform,
    [Key(24)] Vector3? Position = null, [Key(27)] Quaternion? Rotation = null) : IOperation<OwnershipAnswer>;

public sealed record OwnershipAnswer([Key(22)] int Object, [Key(20)] int Owner);

/// <inheritdoc cref="TransferOwnership"/>
[Event(QBEventCodes.TransferOwnership)]
public sealed record OwnershipTransferred([Key(84)] bool HasTransform, [Key(22)] int Object, [Key(20)] int Owner,
    [Key(24)] Vector3? Position = null, [Key(27)] Quaternion? Rotation = null) : IEvent;

/// <summary>Keeps others from changing an object and all that is in it, or no longer does.</summary>
[Operation(QBOperationCodes.LockHierarchy)]
public sealed record LockHierarchy([Key(22)] int Object, [Key(63)] bool Locks) : IOperation<LockAnswer>;

public sealed record LockAnswer([Key(22)] int Object, [Key(63)] bool Locks);

/// <param name="Owner">Who has locked it; 0 for nobody.</param>
[Event(QBEventCodes.LockHierarchy)]
public sealed record HierarchyLocked([Key(22)] int Object, [Key(20)] int Owner) : IEvent;

/// <summary>Tells an object on all clients something, such as that it was hit.</summary>
/// <param name="Message">By <see cref="PackageType"/>.</param>
[Operation(QBOperationCodes.WorldObjectRPCOperation)]
public readonly record struct CallWorldObject([Key(22)] int Object, [Key(83)] ParameterTable Message) : IOperation;

/// <inheritdoc cref="CallWorldObject"/>
[Event(QBEventCodes.WorldObjectRPCEvent)]
public readonly record struct WorldObjectCalled([Key(22)] int Object, [Key(254)] int Actor, [Key(83)] ObjectPackage Message) : IEvent;

/// <summary>What an object is told, by <see cref="PackageType"/>.</summary>
/// <param name="Hit">None in a message of another type.</param>
public readonly record struct ObjectPackage([Key((byte)PackageType.Interaction)] InteractionData? Hit);

/// <summary>Where the holder of a weapon aims.</summary>
[Operation(QBOperationCodes.UpdateLineOfFire)]
public readonly record struct UpdateLineOfFire([Key(22)] int Object, [Key(74)] Vector3 Origin, [Key(77)] Vector3 Direction) : IOperation;

/// <inheritdoc cref="UpdateLineOfFire"/>
[Event(QBEventCodes.UpdateLineOfFire)]
public readonly record struct LineOfFireUpdated([Key(22)] int Object, [Key(74)] Vector3 Origin, [Key(77)] Vector3 Direction) : IEvent;

/// <summary>How a received transform is to be reached.</summary>
public enum TransformPackageType : byte
{
    Teleport = 0,
    Interpolate = 1,
    Stop = 2,
}
