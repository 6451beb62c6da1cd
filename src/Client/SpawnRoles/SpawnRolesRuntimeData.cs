namespace Pavuro.Client.SpawnRoles;

/// <summary>The roles that a player can be in, read from JSON under these names.</summary>
public sealed class SpawnRolesRuntimeData
{
    /// <summary>The avatar that the player is at the moment.</summary>
    public int activeSpawnRole = -1;

    public HashSet<int> spawnRoleAvatarIds = [];
}
