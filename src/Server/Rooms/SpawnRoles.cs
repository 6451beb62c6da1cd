namespace Pavuro.Server;

/// <summary>The figures that a player can be, and the one that it is. Clients read it as JSON under these names.</summary>
public sealed class SpawnRoles
{
    public int activeSpawnRole = -1;

    public HashSet<int> spawnRoleAvatarIds = [];
}
