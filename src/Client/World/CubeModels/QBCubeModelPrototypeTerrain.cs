using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The world's ground. It stores the cubes that explosions have removed and restores them for the next round.</summary>
[Kind(WorldObjectType.CubeModelPrototypeTerrain)]
public sealed class QBCubeModelPrototypeTerrain : QBCubeModelTerrain
{
    /// <summary>The cubes as the server has them. Empty where a player has built since, because that isn't undone.</summary>
    readonly Dictionary<IntVector, CubeCell> removedCubes = [];

    public QBCubeModelPrototypeTerrain(WorldObjectTable data, WorldObjectMap worldObjects,
        PrototypeMap prototypes) : base(data, worldObjects, prototypes)
    {
        QBGameControllerBase.WOCMOrNull?.UpdateWorldBounds(GetWorldBounds());
        PrototypeCubeModel.Built += position =>
        {
            if (removedCubes.ContainsKey(position))
                removedCubes[position] = default;
        };
    }

    public override bool RequiresResetToEdit => removedCubes.Count > 0;

    /// <summary>Restores the cubes that explosions have removed.</summary>
    public override void Reset()
    {
        base.Reset();
        foreach (var (position, cube) in removedCubes)
            if (!cube.IsEmpty)
                AddCubeNetworkUpdate(position, cube.Broken(0));
        foreach (var position in removedCubes.Keys)
            for (var face = Face.Top; face <= Face.Right; face++)
                Heal(Cube.GetCubePosAboveFace(position, face));
        removedCubes.Clear();
    }

    public override void RemoveCubeNetworkUpdate(IntVector position)
    {
        var cube = this[position];
        if (cube.IsEmpty)
        {
            Log.Warning("This has already been destroyed");
            return;
        }
        removedCubes[position] = PrototypeCubeModel.DeltaCubes.Known.GetValueOrDefault(position, cube);
        base.RemoveCubeNetworkUpdate(position);
    }

    public bool RemovedCubesContainsKey(IntVector position) => removedCubes.ContainsKey(position);

    public ChunkInstances.ChunkInstanceVariables GetChunkInstance(IntVector chunkPos) => ChunkInstances.GetChunk(chunkPos);

    /// <summary>A random cube position, in world space.</summary>
    public Vector3 GetRandomCubePos() => PrototypeCubeModel.GetRandomCubePos(SceneObject);

    void Heal(IntVector position)
    {
        if (this[position] is { BrokenSides: not 0 } cube)
            AddCubeNetworkUpdate(position, cube.Broken(0));
    }

    // The ground can't be selected like an object.

    public override void Select(Color color)
    {
    }

    public override void DeSelect()
    {
    }
}
