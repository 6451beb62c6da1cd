using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A vein of crystals.</summary>
[Kind(WorldObjectType.GamePointChest)]
public sealed class QBGamePointChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
