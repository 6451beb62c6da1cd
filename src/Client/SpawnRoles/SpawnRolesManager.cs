using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>The roles of one player, of which one is active: the avatar that he is.</summary>
[OnlyInSessions("player.Find<SpawnRolesManager>()")]
public sealed class SpawnRolesManager(ISpawnRoleChangeHandler changeHandler, SpawnRolesRuntimeData roles)
{
    /// <summary>The player has become this avatar.</summary>
    public event Action<int>? OnSpawnRoleActivated;

    /// <summary>He doesn't become what he asked for.</summary>
    public event Action? OnSpawnRoleRefused;

    public int SpawnRoleId => roles.activeSpawnRole;

    /// <summary>As the server says. If the avatar isn't there yet, the change is completed as soon as it is.</summary>
    public void ActivateSpawnRole(int newSpawnRoleId, Vector3 position, Quaternion rotation)
    {
        int previous = roles.activeSpawnRole;
        roles.activeSpawnRole = newSpawnRoleId;
        changeHandler.ActivateSpawnRole(previous, newSpawnRoleId, position, rotation);
        OnSpawnRoleActivated?.Invoke(newSpawnRoleId);
    }

    /// <summary>The player has another avatar.</summary>
    public void AddSpawnRole(int id) => roles.AddSpawnRole(id);

    public void RefuseSpawnRole() => OnSpawnRoleRefused?.Invoke();

    /// <summary>Every avatar of the player tells when it stands in the world.</summary>
    public void OnAvatarCreated(int id)
    {
        if (id == SpawnRoleId && QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { } avatar)
            ActivateSpawnRole(id, avatar.Position, avatar.Rotation);
    }
}
