namespace Pavuro.Client.SpawnRoles;

/// <summary>Whether the player plays, is dead, or isn't seen at present.</summary>
public sealed class SpawnRoleModeTypeWrapper(SpawnRoleVariable<SpawnRoleModeType> mode)
{
    public event Action<SpawnRoleModeType>? OnChange
    {
        add => mode.OnChange += value;
        remove => mode.OnChange -= value;
    }

    /// <param name="mask">Any of them will do.</param>
    public bool IsInMode(SpawnRoleModeType mask) => (mode.Value & mask) != 0;
}
