namespace Pavuro.Client.Logic;

/// <summary>A volume that tells which world objects of the local player enter and leave it.</summary>
public sealed class TriggerBoxEvents : Component
{
    /// <summary>The one on the same object, unless another is set.</summary>
    public Collider? TriggerCollider { get; set; }
}
