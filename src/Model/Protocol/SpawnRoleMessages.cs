using System.Numerics;

namespace Pavuro.Model;

/// <summary>Requests to change to another one of the player's avatars.</summary>
[Operation(QBOperationCodes.SetActiveSpawnRole)]
public sealed record SetActiveSpawnRole([Key(191)] int Avatar) : IOperation;

/// <summary>A player has changed their avatar.</summary>
[Event(QBEventCodes.SetActiveSpawnRole)]
public sealed record SpawnRoleActivated([Key(254)] int Actor, [Key(191)] int Avatar, [Key(24)] Vector3 Position,
    [Key(27)] Quaternion Rotation) : IEvent;

/// <summary>Requests the class that an object in the world describes.</summary>
[Operation(QBOperationCodes.CreateSpawnRole)]
public sealed record CreateSpawnRole([Key(22)] int Creator) : IAnsweredOperation;

/// <summary>The avatars available to another player.</summary>
[Event(QBEventCodes.ReplicateSpawnRoleData)]
public sealed record SpawnRolesSent([JsonKey(245)] SpawnRolesRuntimeData Roles, [Key(254)] int Actor) : IEvent;

/// <summary>Requests all bodies for classes, which are sent as <see cref="QueryType.Bodies"/>.</summary>
[Operation(QBOperationCodes.GetAvatarBodies)]
public sealed record GetAvatarBodies : IOperation;

/// <summary>Changes the body of a class.</summary>
/// <param name="Body">The id from the list of bodies.</param>
[Operation(QBOperationCodes.SetSpawnRoleBody)]
public sealed record SetSpawnRoleBody([Key(22)] int Creator, [Key(191)] int Body) : IOperation;

[Event(QBEventCodes.SetSpawnRoleBody)]
public sealed record SpawnRoleBodySet([JsonKey(245)] SpawnRoleBodySwitchData Bodies) : IEvent;

public abstract partial record ModeSetup
{
    [JsonKey(245)] public SpawnRolesRuntimeData Roles { get; set; } = new();

    [Key(191)] public int Body { get; set; }

    [JsonKey(207)] public SpawnRolesMetaData RoleDefaults { get; set; } = new();
}

public sealed partial record PlayerRecord
{
    [JsonKey(245)] public SpawnRolesRuntimeData Roles { get; set; } = new();
}
