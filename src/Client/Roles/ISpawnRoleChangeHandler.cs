using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>Switches a player from one class to another.</summary>
public interface ISpawnRoleChangeHandler
{
    void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation);
}

/// <summary>Switches the local player from one class to another.</summary>
public sealed class SpawnRoleChangeHandlerLocal(SpawnRoleDataMediator mediator) : ISpawnRoleChangeHandler
{
    public void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation) =>
        mediator.ActivateSpawnRole(Find(newSpawnRoleId), Find(prevSpawnRoleId), position, rotation);

    static ISpawnRoleLocal? Find(int id) => (ISpawnRoleLocal?)QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}

/// <summary>Switches another player from one class to another.</summary>
public sealed class SpawnRoleChangeHandlerRemote : ISpawnRoleChangeHandler
{
    public void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation)
    {
        var current = Find(newSpawnRoleId);
        Find(prevSpawnRoleId)?.DeActivate(newSpawnRoleId);
        if (current is null)
            throw new InvalidOperationException($"Avatar {newSpawnRoleId} of the new class doesn't exist yet");
        current.Activate(prevSpawnRoleId, position, rotation);
    }

    static ISpawnRoleRemote? Find(int id) => (ISpawnRoleRemote?)QBGameControllerBase.WOCM.GetWorldObjectClient(id);
}

/// <summary>An avatar that the local player can control.</summary>
public interface ISpawnRoleLocal
{
    int Id { get; }

    /// <param name="idFrom">Id of the previous avatar; -1 for none.</param>
    /// <param name="receiver">Receives the state of the avatar from now on.</param>
    void Activate(int idFrom, SpawnRoleDataReceiver receiver, Vector3 position, Quaternion rotation);

    void DeActivate(int idTo, SpawnRoleDataReceiver receiver);

    /// <summary>Stops sending the avatar's state while a request for another class is pending.</summary>
    void Suspend();

    /// <summary>Continues with this class after the request was rejected.</summary>
    void UnSuspend();
}

/// <summary>An avatar that another player can control.</summary>
public interface ISpawnRoleRemote
{
    int Id { get; }

    /// <param name="idFrom">Id of the previous avatar; -1 for none.</param>
    void Activate(int idFrom, Vector3 position, Quaternion rotation);

    void DeActivate(int idTo);
}
