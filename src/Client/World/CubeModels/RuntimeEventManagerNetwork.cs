namespace Pavuro.Client.World;

/// <summary>The terrain's events as they come from the server. They are never sent on.</summary>
public sealed class RuntimeEventManagerNetwork(QBCubeModelPrototypeTerrain? cubeModelPrototypeTerrain,
    QBCubeModelFineGrainedTerrain? cubeModelFineGrainedTerrain)
    : RuntimeEventManager(cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain)
{
    /// <summary>Goes through all that has happened to the terrain before this player came.</summary>
    public IEnumerable<object?> RestoreOneByOne(BytePacker events)
    {
        for (int count = events.ReadInt32(); count > 0; count--)
        {
            HandleRuntimeEvent(RuntimeEvent.Create(events));
            yield return null;
        }
        // The player isn't to walk into craters that he can't see yet.
        MeshAtOnce();
        doEffects = true;
    }

    public void HandleRuntimeEvent(RuntimeEvent? runtimeEvent)
    {
        if (runtimeEvent is not null)
            HandleForeignEvent(runtimeEvent);
    }
}
