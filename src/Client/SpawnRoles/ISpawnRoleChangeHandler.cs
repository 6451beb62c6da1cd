using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Takes a player from one role into another.</summary>
public interface ISpawnRoleChangeHandler
{
    void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation);
}

/// <summary>Takes the player at this machine from one role into another.</summary>
public sealed class SpawnRoleChangeHandlerLocal(SpawnRoleDataMediator mediator) : ISpawnRoleChangeHandler
{
    public void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation) =>
        mediator.ActivateSpawnRole(Find(newSpawnRoleId), Find(prevSpawnRoleId), position, rotation);

    static ISpawnRoleLocal? Find(int id) => (ISpawnRoleLocal?)QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}

/// <summary>Takes another player from one role into another.</summary>
public sealed class SpawnRoleChangeHandlerRemote : ISpawnRoleChangeHandler
{
    public void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation)
    {
        var current = Find(newSpawnRoleId);
        Find(prevSpawnRoleId)?.DeActivate(newSpawnRoleId);
        if (current is null)
            throw new InvalidOperationException("The role's avatar isn't there yet.");
        current.Activate(prevSpawnRoleId, position, rotation);
    }

    static ISpawnRoleRemote? Find(int id) => (ISpawnRoleRemote?)QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}

/// <summary>An avatar that the player at this machine can be.</summary>
public interface ISpawnRoleLocal
{
    int Id { get; }

    /// <param name="idFrom">The avatar that he was before; -1 for none.</param>
    /// <param name="receiver">Where the avatar tells from now on how he is.</param>
    void Activate(int idFrom, SpawnRoleDataReceiver receiver, Vector3 position, Quaternion rotation);

    void DeActivate(int idTo, SpawnRoleDataReceiver receiver);

    /// <summary>Another role has been asked for: until the answer comes nothing is told to the server.</summary>
    void Suspend();

    /// <summary>It remains this one.</summary>
    void UnSuspend();
}

/// <summary>An avatar that another player can be.</summary>
public interface ISpawnRoleRemote
{
    int Id { get; }

    /// <param name="idFrom">The avatar that he was before; -1 for none.</param>
    void Activate(int idFrom, Vector3 position, Quaternion rotation);

    void DeActivate(int idTo);
}
