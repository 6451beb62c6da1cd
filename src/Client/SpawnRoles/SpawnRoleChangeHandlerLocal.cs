/*
 * Looks up both avatars by id and leaves the handover to the mediator, whose parameters come in
 * the opposite order: new role first. The mediator throws if the new avatar isn't found.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Takes the player at this machine from one role into another.</summary>
public sealed class SpawnRoleChangeHandlerLocal(SpawnRoleDataMediator mediator) : ISpawnRoleChangeHandler
{
    public void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation) =>
        mediator.ActivateSpawnRole(Find(newSpawnRoleId), Find(prevSpawnRoleId), position, rotation);

    static ISpawnRoleLocal? Find(int id) => (ISpawnRoleLocal?)QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}
