using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a lever.</summary>
public sealed class UseLeverObject : ObjectTemplate
{
    /// <summary>Who stands in it can reach the lever.</summary>
    public Collider LeverCollider { get; set; } = null!;

    public Collider EditCollider { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>The handle; it moves along its own z.</summary>
    public Transform PlateButtonTransform { get; set; } = null!;

    public SceneObject VisualRoot { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
