namespace Pavuro.Client.SpawnRoles;

/// <summary>An avatar that another player can be.</summary>
public interface ISpawnRoleRemote
{
    int Id { get; }

    /// <param name="idFrom">The avatar that he was before; -1 for none.</param>
    void Activate(int idFrom, Vector3 position, Quaternion rotation);

    void DeActivate(int idTo);
}
