namespace Pavuro.Client.SpawnRoles;

/// <summary>
/// A value of the player's role that everybody may watch. The active role sets it, through its <see cref="SpawnRoleDataReceiver"/>.
/// </summary>
public sealed class SpawnRoleVariable<T>(T value) : SubscribableVariableBase<T>(value)
{
    /// <summary>Tells the subscribers each time, also when the value stays the same.</summary>
    internal void Set(T newValue)
    {
        value = newValue;
        Notify();
    }
}

/// <summary>Where the active role sets one of the values that everybody watches.</summary>
public sealed class SpawnRoleReceiverVariable<T>(SpawnRoleVariable<T> target, SpawnRoleDataMediator mediator)
{
    readonly int activation = mediator.Activations;
    T value = target.Value;

    public T Value
    {
        get => value;
        set
        {
            if (mediator.Activations != activation)
                throw new InvalidOperationException("SpawnRole receiver not active. Probably lingering callback.");
            this.value = value;
            target.Set(value);
        }
    }
}
