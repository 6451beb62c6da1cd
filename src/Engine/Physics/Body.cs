namespace Pavuro.Engine;

/// <summary>
/// Marks an object that moves through the world. The colliders on it and below detect triggers, and are detected by them. The body itself
/// moves nothing.
/// </summary>
public sealed class Body : Component
{
    protected internal override void OnEnable() => UpdateColliders();

    protected internal override void OnDisable() => UpdateColliders();

    void UpdateColliders()
    {
        foreach (var collider in Object.GetAllBelow<Collider>(includeInactive: true))
            Colliders.Changed(collider);
    }
}
