using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Hands out vehicles.</summary>
[Kind(WorldObjectType.WorldObjectSpawnerVehicle)]
public sealed class QBWorldObjectSpawnerVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectSpawner(data, worldObjects);
