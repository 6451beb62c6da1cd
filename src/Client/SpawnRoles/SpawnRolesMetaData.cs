namespace Pavuro.Client.SpawnRoles;

/// <summary>The avatars that everybody has in this game, read from JSON under these names.</summary>
public sealed class SpawnRolesMetaData
{
    public Dictionary<DefaultSpawnRoleType, int> spawnRolesDefaultTypeWoIDMap = [];
}
