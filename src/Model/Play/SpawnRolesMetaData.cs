namespace Pavuro.Model;

/// <summary>The avatars that everybody has in this game. In JSON they stand under these names.</summary>
public sealed class SpawnRolesMetaData
{
    public Dictionary<DefaultSpawnRoleType, int> spawnRolesDefaultTypeWoIDMap = [];
}
