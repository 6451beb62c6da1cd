using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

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
