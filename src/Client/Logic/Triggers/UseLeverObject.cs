using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a lever.</summary>
public sealed class UseLeverObject : ObjectTemplate
{
    public Collider EditCollider { get; set; } = null!;

    /// <summary>Who stands in it can reach the lever.</summary>
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>The handle.</summary>
    public SlidingPart PlateButton { get; set; } = null!;

    public SceneObject VisualRoot { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
