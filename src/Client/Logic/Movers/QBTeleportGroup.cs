using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Two teleporters that lead to each other.</summary>
[Kind(BlueprintType.Teleporter)]
public sealed class QBTeleportGroup(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
