namespace Pavuro.Client.Roles;

/// <summary>
/// An observable value of the local player's class. The active class sets it through its <see cref="SpawnRoleDataReceiver"/>.
/// </summary>
public sealed class SpawnRoleVariable<T>(T value) : SubscribableVariableBase<T>(value)
{
    /// <summary>Notifies the subscribers every time, even if the value stays the same.</summary>
    internal void Set(T newValue)
    {
        value = newValue;
        Notify();
    }
}

/// <summary>Lets the active class set an observable value.</summary>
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
