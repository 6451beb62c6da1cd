namespace Pavuro.Engine;

/// <summary>
/// Marks something that moves through the world: the colliders on its object and below notice triggers, and are noticed by them.
/// It doesn't move anything itself.
/// </summary>
public sealed class Body : Component
{
    protected internal override void OnEnable() => LookAgain();

    protected internal override void OnDisable() => LookAgain();

    void LookAgain()
    {
        foreach (var collider in Object.GetAllBelow<Collider>(includeInactive: true))
            Colliders.Changed(collider);
    }
}
