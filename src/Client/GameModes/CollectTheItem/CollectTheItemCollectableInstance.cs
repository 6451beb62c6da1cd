using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>One piece of what is to be collected.</summary>
[Kind(WorldObjectType.CollectTheItemCollectableInstance)]
public sealed class CollectTheItemCollectableInstance(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
