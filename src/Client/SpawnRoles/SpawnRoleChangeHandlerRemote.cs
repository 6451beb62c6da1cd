namespace Pavuro.Client.SpawnRoles;

/// <summary>Takes another player from one role into another. Being built here.</summary>
public sealed class SpawnRoleChangeHandlerRemote : ISpawnRoleChangeHandler;
