using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>An item that lies in the world to be picked up.</summary>
[Kind(WorldObjectType.PickupItemSpawner)]
public class QBPickupItemBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    protected override SceneObject? Template => TemplatePool.PickupTemplateLUT[(AvatarItemType)Data!.GetDataValue<int>("itemType")].Template.Object;
}

/// <summary>The parts of what lies in the world to be picked up.</summary>
public sealed class QBPickupItemBaseObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource? AudioSource { get; set; }

    public GreyOutObjectScript PickupItem { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}

/// <summary>A cube gun that lies in the world to be picked up.</summary>
[Kind(WorldObjectType.PickupCubeGun)]
public sealed class QBCubeGun(WorldObjectTable data, WorldObjectMap worldObjects) : QBPickupItemBase(data, worldObjects);
