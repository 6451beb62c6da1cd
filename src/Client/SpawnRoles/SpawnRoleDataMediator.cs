namespace Pavuro.Client.SpawnRoles;

/// <summary>What the screen shows of the player's role. Being built here.</summary>
public sealed class SpawnRoleDataMediator;
