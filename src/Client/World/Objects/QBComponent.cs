using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>A component that belongs to the world object whose scene object it is attached to.</summary>
public abstract class QBComponent : Component
{
    /// <summary>
    /// False for templates that are copied before their world object is registered. These call <see cref="FindWorldObjectParent"/> later.
    /// </summary>
    public bool LooksForParent { get; set; } = true;

    public QBWorldObjectClient? WorldObjectParent { get; private set; }

    public void FindWorldObjectParent()
    {
        if (WorldObjectParent is not null)
            Log.Error($"worldObjectParent already set {WorldObjectParent}");
        WorldObjectParent = QBGameControllerBase.WOCMOrNull?.GetWorldObjectByGoId(Object.Id);
        if (WorldObjectParent is null)
            Log.Error($"{Object.Name} belongs to no registered world object.");
    }

    protected override void OnCreate()
    {
        if (LooksForParent)
            FindWorldObjectParent();
    }
}
