namespace Pavuro.Client.World;

/// <summary>Applies terrain events from the server. They are never sent back.</summary>
public sealed class RuntimeEventManagerNetwork(QBCubeModelPrototypeTerrain? cubeModelPrototypeTerrain,
    QBCubeModelFineGrainedTerrain? cubeModelFineGrainedTerrain)
    : RuntimeEventManager(cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain)
{
    /// <summary>Replays all terrain changes from before the local player joined.</summary>
    public IEnumerable<object?> RestoreOneByOne(BytePacker events)
    {
        for (int count = events.ReadInt32(); count > 0; count--)
        {
            HandleRuntimeEvent(RuntimeEvent.Create(events));
            yield return null;
        }
        // Otherwise the player could walk into craters that aren't visible yet.
        MeshAtOnce();
        doEffects = true;
    }

    public void HandleRuntimeEvent(RuntimeEvent? runtimeEvent)
    {
        if (runtimeEvent is not null)
            HandleForeignEvent(runtimeEvent);
    }
}
