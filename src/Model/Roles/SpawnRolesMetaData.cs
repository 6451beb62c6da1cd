namespace Pavuro.Model;

/// <summary>The default avatars of all players in this game. JSON uses these names.</summary>
public sealed class SpawnRolesMetaData
{
    public Dictionary<DefaultSpawnRoleType, int> spawnRolesDefaultTypeWoIDMap = [];
}

public enum DefaultSpawnRoleType
{
    DefaultPlayModeSpawnRole = 0,
    BuildModeSpawnRole = 1,
}

/// <summary>The change of a class's body. JSON uses these names.</summary>
public sealed class SpawnRoleBodySwitchData
{
    /// <summary>In the object that describes the class.</summary>
    public int deletedBodyWoId = -1, addedBodyWoId = -1;

    /// <summary>In the avatar that is copied for players.</summary>
    public int deletedProtoBodyWoId = -1, addedProtoBodyWoId = -1;

    public int spawnRoleCreatorWoId = -1;
}

/// <summary>The classes available to a player. JSON uses these names.</summary>
public sealed class SpawnRolesRuntimeData
{
    /// <summary>The player's current avatar.</summary>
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

/// <summary>The state of a class's avatar.</summary>
[Flags]
public enum SpawnRoleModeType
{
    None = 0,
    Playing = 1 << 0,
    Dead = 1 << 1,
    Hidden = 1 << 2,
}
