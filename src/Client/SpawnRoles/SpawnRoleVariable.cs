namespace Pavuro.Client.SpawnRoles;

/// <summary>A value of the player's role that everybody may watch. The active role sets it, through its <see cref="SpawnRoleDataReceiver"/>.</summary>
public sealed class SpawnRoleVariable<T>(T value) : SubscribableVariableBase<T>(value)
{
    /// <summary>Tells the subscribers each time, also when the value stays the same.</summary>
    internal void Set(T newValue)
    {
        value = newValue;
        Notify();
    }
}
