namespace Pavuro.Client.Cubes;

/// <summary>Explosions and single cubes that change the terrain for the time of a round. Being built here.</summary>
public sealed class RuntimeEventManagerNetwork
{
    /// <summary>Another player has changed the terrain.</summary>
    public void HandleRuntimeEvent(RuntimeEvent runtimeEvent)
    {
    }

    /// <summary>The terrain stands as it was built.</summary>
    public void ResetTerrain()
    {
    }
}
