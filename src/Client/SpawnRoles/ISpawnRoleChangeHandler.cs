namespace Pavuro.Client.SpawnRoles;

/// <summary>Takes a player from one role into another.</summary>
public interface ISpawnRoleChangeHandler
{
    void ActivateSpawnRole(int prevSpawnRoleId, int newSpawnRoleId, Vector3 position, Quaternion rotation);
}
