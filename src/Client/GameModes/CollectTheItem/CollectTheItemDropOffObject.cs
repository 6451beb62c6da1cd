using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The parts of the place where the item is delivered.</summary>
public sealed class CollectTheItemDropOffObject : ObjectTemplate
{
    public Collider EditCollider { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public SceneObject CullingObject { get; set; } = null!;

    public GreyOutObjectScript GreyOutObject { get; set; } = null!;
}
