namespace Pavuro.Client.Vehicles;

/// <summary>Holds an object of which players get copies.</summary>
public abstract class QBWorldObjectSpawner(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects)
    : QBBlueprintBase(data, template, worldObjects);
