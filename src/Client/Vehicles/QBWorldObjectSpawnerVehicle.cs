namespace Pavuro.Client.Vehicles;

/// <summary>Hands out vehicles. Being built here.</summary>
public abstract class QBWorldObjectSpawnerVehicle(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects)
    : QBWorldObjectSpawner(data, template, worldObjects);
