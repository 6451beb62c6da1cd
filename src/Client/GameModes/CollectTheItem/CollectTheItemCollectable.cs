using Pavuro.Client.Logic;

namespace Pavuro.Client.GameModes;

/// <summary>What is to be collected.</summary>
public sealed class CollectTheItemCollectable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
