using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>An item that lies in the world to be picked up.</summary>
public class QBPickupItemBase(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, FindTemplate(data), worldObjects)
{
    static ObjectTemplate FindTemplate(WorldObjectTable data) =>
        TemplatePool.PickupTemplateLUT[(AvatarItemType)((DataDictionary)data[(byte)WorldObjectDataParameters.Data]!).GetDataValue<int>("itemType")].Template;
}
