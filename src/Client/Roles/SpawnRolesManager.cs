using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>The classes of one player, including the active one.</summary>
[OnlyInSessions("player.Find<SpawnRolesManager>()")]
public sealed class SpawnRolesManager(ISpawnRoleChangeHandler changeHandler, SpawnRolesRuntimeData roles)
{
    /// <summary>Raised when the player has switched to an avatar, with its id.</summary>
    public event Action<int>? OnSpawnRoleActivated;

    public int SpawnRoleId => roles.activeSpawnRole;

    /// <summary>Called when the server has changed the class. If the avatar doesn't exist yet, the change is completed later.</summary>
    public void ActivateSpawnRole(int newSpawnRoleId, Vector3 position, Quaternion rotation)
    {
        int previous = roles.activeSpawnRole;
        roles.activeSpawnRole = newSpawnRoleId;
        changeHandler.ActivateSpawnRole(previous, newSpawnRoleId, position, rotation);
        OnSpawnRoleActivated?.Invoke(newSpawnRoleId);
    }

    /// <summary>Adds another avatar of the player.</summary>
    public void AddSpawnRole(int id) => roles.AddSpawnRole(id);

    /// <summary>Call this when one of the player's avatars has been created in the world.</summary>
    public void OnAvatarCreated(int id)
    {
        if (id == SpawnRoleId && QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { } avatar)
            ActivateSpawnRole(id, avatar.Position, avatar.Rotation);
    }
}
