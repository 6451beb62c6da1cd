using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>An item that lies in the world to be picked up.</summary>
[Kind(WorldObjectType.PickupItemSpawner)]
public class QBPickupItemBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    protected override SceneObject? Template => TemplatePool.PickupTemplateLUT[(AvatarItemType)Data!.GetDataValue<int>("itemType")].Template.Object;
}
