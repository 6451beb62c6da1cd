using System.Numerics;

namespace Pavuro.Model;

/// <summary>Asks to become another of the player's own figures.</summary>
[Operation(QBOperationCodes.SetActiveSpawnRole)]
public sealed record SetActiveSpawnRole([Key(191)] int Avatar) : IOperation;

/// <summary>Which figure a player is now, and where.</summary>
[Event(QBEventCodes.SetActiveSpawnRole)]
public sealed record SpawnRoleActivated([Key(254)] int Actor, [Key(191)] int Avatar, [Key(24)] Vector3 Position,
    [Key(27)] Quaternion Rotation) : IEvent;

/// <summary>Asks for the role that an object of the world describes.</summary>
[Operation(QBOperationCodes.CreateSpawnRole)]
public sealed record CreateSpawnRole([Key(22)] int Creator) : IAnsweredOperation;

/// <summary>The figures that another player can be.</summary>
[Event(QBEventCodes.ReplicateSpawnRoleData)]
public sealed record SpawnRolesTold([JsonKey(245)] SpawnRolesRuntimeData Roles, [Key(254)] int Actor) : IEvent;

/// <summary>Asks for all bodies that roles can have; they come as <see cref="QueryType.Bodies"/>.</summary>
[Operation(QBOperationCodes.GetAvatarBodies)]
public sealed record GetAvatarBodies : IOperation;

/// <summary>Gives a role another body.</summary>
/// <param name="Body">Its number among the bodies.</param>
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
