using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>Names what is to be collected, and where it has to go.</summary>
[Kind(WorldObjectType.CollectTheItem)]
public sealed class CollectTheItem(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);

/// <summary>What is to be collected.</summary>
[Kind(WorldObjectType.CollectTheItemCollectable)]
public sealed class CollectTheItemCollectable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);

/// <summary>One piece of what is to be collected.</summary>
[Kind(WorldObjectType.CollectTheItemCollectableInstance)]
public sealed class CollectTheItemCollectableInstance(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);

/// <summary>The parts of the item that is to be delivered.</summary>
public sealed class CollectTheItemObject : ObjectTemplate
{
    public Collider EditCollider { get; set; } = null!;

    public RotateLocal Rotator { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    /// <summary>The item hangs below it.</summary>
    public SceneObject CullingObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public GreyOutObjectScript GreyOutObject { get; set; } = null!;

    /// <summary>For builders, while a copy of the item is on its way.</summary>
    public GreyOutObjectScript GreyOutScriptEditMode { get; set; } = null!;
}

/// <summary>Shows builders where an item is to be delivered.</summary>
public sealed class CollectTheItemLineObject : ObjectTemplate
{
    public LineRenderer LineRenderer { get; set; } = null!;
}
