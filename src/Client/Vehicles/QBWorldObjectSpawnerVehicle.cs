using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Hands out vehicles.</summary>
[Kind(WorldObjectType.WorldObjectSpawnerVehicle)]
public sealed class QBWorldObjectSpawnerVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectSpawner(data, worldObjects);

/// <summary>Holds an object of which players get copies.</summary>
public abstract class QBWorldObjectSpawner(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    /// <summary>The object that is copied; -1 before it is known.</summary>
    public int SpawnWorldObjectID { get; protected set; } = -1;

    /// <summary>Somebody got a copy. Being built here.</summary>
    /// <param name="takeTime">In ms of the server's clock.</param>
    public void Take(int takeTime)
    {
    }
}

/// <summary>The parts of the place where a vehicle waits.</summary>
public sealed class SpawnerObject : ObjectTemplate
{
    public SceneObject UseInteractorRotator { get; set; } = null!;
}
