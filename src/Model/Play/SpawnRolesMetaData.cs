namespace Pavuro.Model;

/// <summary>The avatars that everybody has in this game. In JSON they stand under these names.</summary>
public sealed class SpawnRolesMetaData
{
    public Dictionary<DefaultSpawnRoleType, int> spawnRolesDefaultTypeWoIDMap = [];
}

public enum DefaultSpawnRoleType
{
    DefaultPlayModeSpawnRole = 0,
    BuildModeSpawnRole = 1,
}

/// <summary>A role has another body. In JSON it stands under these names.</summary>
public sealed class SpawnRoleBodySwitchData
{
    // In the object that describes the role.
    public int deletedBodyWoId = -1, addedBodyWoId = -1;

    // In the avatar that players get copies of.
    public int deletedProtoBodyWoId = -1, addedProtoBodyWoId = -1;

    public int spawnRoleCreatorWoId = -1;
}

/// <summary>The roles that a player can be in. In JSON they stand under these names.</summary>
public sealed class SpawnRolesRuntimeData
{
    /// <summary>The avatar that the player is at the moment.</summary>
    public int activeSpawnRole = -1;

    public HashSet<int> spawnRoleAvatarIds = [];

    public void AddSpawnRole(int id)
    {
        if (!spawnRoleAvatarIds.Add(id))
            throw new InvalidOperationException("Id already added");
    }

    public void SetActiveSpawnRole(int id)
    {
        if (!spawnRoleAvatarIds.Contains(id))
            throw new InvalidOperationException("spawn role id not found");
        if (id == activeSpawnRole)
            throw new InvalidOperationException("Spawn role already active");
        activeSpawnRole = id;
    }

    public void RemoveSpawnRole(int id) => spawnRoleAvatarIds.Remove(id);

    public override string ToString() =>
        $"ActiveSpawnRole: {activeSpawnRole}.\nAll spawn roles:{string.Concat(spawnRoleAvatarIds.Select(id => $"\n{id}"))}";
}

/// <summary>What the avatar of a spawn role is doing.</summary>
[Flags]
public enum SpawnRoleModeType
{
    None = 0,
    Playing = 1 << 0,
    Dead = 1 << 1,
    Hidden = 1 << 2,
}
