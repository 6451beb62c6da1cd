namespace Pavuro.Client.SpawnRoles;

/// <summary>The roles of one player. So far only which one is active.</summary>
public sealed class SpawnRolesManager(ISpawnRoleChangeHandler changeHandler, SpawnRolesRuntimeData roles)
{
    public ISpawnRoleChangeHandler ChangeHandler { get; } = changeHandler;

    /// <summary>The avatar that the player is.</summary>
    public int SpawnRoleId => roles.activeSpawnRole;
}
