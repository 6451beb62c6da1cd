using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>
/// The small cubes into which explosions cut the terrain, and those that tools put over it. Empty at the start of a round.
/// </summary>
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

    // Craters come up before the terrain is meshed again, so that no hole is seen in between.

    public override void AddCubeNetworkUpdate(IntVector position, CubeCell cube) =>
        PrototypeCubeModel.AddCubeNetworkUpdate(position, cube, MeshGeneratePriority.Medium);

    public override void RemoveCubeNetworkUpdate(IntVector position) =>
        PrototypeCubeModel.RemoveCubeNetworkUpdate(position, MeshGeneratePriority.Medium);
}
