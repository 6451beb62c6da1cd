using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Terrain that explosions can break. It never moves, and each chunk is culled separately.</summary>
public abstract class QBCubeModelTerrain(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
    : QBCubeModelBase(data, worldObjects, prototypes)
{
    /// <summary>Whether explosions have changed it. Builders must start from the intact terrain.</summary>
    public abstract bool RequiresResetToEdit { get; }

    protected override bool ReportsTransform => false;

    protected CullingTerrainManager? CullingTerrainManager { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        CullingTerrainManager = new(ChunkInstances);
        ChunksChanged += CullingTerrainManager.OnChunksChanged;
    }

    public override void Destroy()
    {
        if (CullingTerrainManager is { } culling)
        {
            ChunksChanged -= culling.OnChunksChanged;
            culling.Destroy();
        }
        base.Destroy();
    }
}
