namespace Pavuro.Client.SpawnRoles;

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
