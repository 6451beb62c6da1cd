/*
 * Switches another player's role directly on the two avatars, without a mediator; each is told the
 * id of the other.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Takes another player from one role into another.</summary>
public sealed class SpawnRoleChangeHandlerRemote : ISpawnRoleChangeHandler
{
    public void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation)
    {
        var current = Find(newSpawnRoleId);
        // Comes before the null check, so the former avatar is let go even when the new one is
        // missing and the call throws.
        Find(prevSpawnRoleId)?.DeActivate(newSpawnRoleId);
        if (current is null)
            throw new InvalidOperationException("The role's avatar isn't there yet.");
        current.Activate(prevSpawnRoleId, position, rotation);
    }

    static ISpawnRoleRemote? Find(int id) => (ISpawnRoleRemote?)QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}
