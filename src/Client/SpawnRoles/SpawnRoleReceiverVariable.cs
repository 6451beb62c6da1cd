namespace Pavuro.Client.SpawnRoles;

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
