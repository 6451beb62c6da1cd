using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The small cubes that explosions cut the terrain into, and those that tools add to it. Empty at the start of a round.</summary>
[Kind(WorldObjectType.CubeModelTerrainFineGrained)]
public sealed class QBCubeModelFineGrainedTerrain(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
    : QBCubeModelTerrain(data, worldObjects, prototypes)
{
    public override bool RequiresResetToEdit => ContainsCubes;

    public override void Reset()
    {
        base.Reset();
        PrototypeCubeModel.RemoveAllCubesLocal();
        CullingTerrainManager?.Clear();
    }

    // Craters are meshed before the large terrain cubes disappear, so that no hole is visible in between.

    public override void AddCubeNetworkUpdate(IntVector position, CubeCell cube) =>
        PrototypeCubeModel.AddCubeNetworkUpdate(position, cube, MeshGeneratePriority.Medium);

    public override void RemoveCubeNetworkUpdate(IntVector position) =>
        PrototypeCubeModel.RemoveCubeNetworkUpdate(position, MeshGeneratePriority.Medium);
}
