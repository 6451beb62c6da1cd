using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Names what is to be collected, and where it has to go.</summary>
[Kind(WorldObjectType.CollectTheItem)]
public sealed class CollectTheItem(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
