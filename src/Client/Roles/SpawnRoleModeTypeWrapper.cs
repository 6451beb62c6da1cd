namespace Pavuro.Client.Roles;

/// <summary>Whether the player is playing, dead or currently hidden.</summary>
public sealed class SpawnRoleModeTypeWrapper(SpawnRoleVariable<SpawnRoleModeType> mode)
{
    public event Action<SpawnRoleModeType>? OnChange
    {
        add => mode.OnChange += value;
        remove => mode.OnChange -= value;
    }

    /// <param name="mask">One or more modes, of which any can match.</param>
    public bool IsInMode(SpawnRoleModeType mask) => (mode.Value & mask) != 0;
}
