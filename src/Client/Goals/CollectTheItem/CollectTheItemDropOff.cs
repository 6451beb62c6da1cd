using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Where collected items have to go.</summary>
[Kind(WorldObjectType.CollectTheItemDropOff)]
public sealed class CollectTheItemDropOff(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    /// <summary>Somebody has brought an item. Being built here.</summary>
    public void DropWoId(int instigatorWoId)
    {
    }
}

/// <summary>The parts of the place where the item is delivered.</summary>
public sealed class CollectTheItemDropOffObject : ObjectTemplate
{
    public Collider EditCollider { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public SceneObject CullingObject { get; set; } = null!;

    public GreyOutObjectScript GreyOutObject { get; set; } = null!;
}
