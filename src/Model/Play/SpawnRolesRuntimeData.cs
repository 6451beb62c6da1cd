namespace Pavuro.Model;

/// <summary>The roles that a player can be in. In JSON they stand under these names.</summary>
public sealed class SpawnRolesRuntimeData
{
    /// <summary>The avatar that the player is at the moment.</summary>
    public int activeSpawnRole = -1;

    public HashSet<int> spawnRoleAvatarIds = [];

    public override string ToString() => $"{activeSpawnRole} of {string.Join(", ", spawnRoleAvatarIds)}";
}
