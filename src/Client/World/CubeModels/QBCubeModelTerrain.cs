using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Ground that explosions break. It never moves, and comes into view chunk by chunk.</summary>
public abstract class QBCubeModelTerrain(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
    : QBCubeModelBase(data, worldObjects, prototypes)
{
    /// <summary>Explosions have left their marks; building goes on from the whole terrain.</summary>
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
