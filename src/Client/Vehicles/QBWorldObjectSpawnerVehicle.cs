using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Hands out vehicles.</summary>
public sealed class QBWorldObjectSpawnerVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectSpawner(data, TemplatePool.Instance.SpawnerObjectTemplate, worldObjects);
