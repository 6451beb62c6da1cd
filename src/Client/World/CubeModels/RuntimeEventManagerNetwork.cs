namespace Pavuro.Client.World;

/// <summary>The terrain's events as they come from the server. They are never sent on.</summary>
public sealed class RuntimeEventManagerNetwork(QBCubeModelPrototypeTerrain? cubeModelPrototypeTerrain,
    QBCubeModelFineGrainedTerrain? cubeModelFineGrainedTerrain)
    : RuntimeEventManager(cubeModelPrototypeTerrain, cubeModelFineGrainedTerrain)
{
    /// <summary>Goes through all that has happened to the terrain before this player came.</summary>
    public void DeserializeRuntimeEvents(BytePacker bytePacker)
    {
        for (int count = bytePacker.ReadInt32(); count > 0; count--)
            HandleRuntimeEvent(RuntimeEvent.Create(bytePacker));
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
