using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>What is to be collected.</summary>
[Kind(WorldObjectType.CollectTheItemCollectable)]
public sealed class CollectTheItemCollectable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
