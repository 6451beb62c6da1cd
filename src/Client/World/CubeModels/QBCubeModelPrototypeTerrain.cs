using Pavuro.Client.Session;
using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>The world's ground. It knows what explosions took, so that the next round finds it whole.</summary>
[Kind(WorldObjectType.CubeModelPrototypeTerrain)]
public sealed class QBCubeModelPrototypeTerrain : QBCubeModelTerrain
{
    /// <summary>As the server has them. Empty where somebody has built since: what he did stays.</summary>
    readonly Dictionary<IntVector, CubeCell> removedCubes = [];

    public QBCubeModelPrototypeTerrain(WorldObjectTable data, WorldObjectMap worldObjects,
        PrototypeMap prototypes) : base(data, worldObjects, prototypes)
    {
        QBGameControllerBase.WOCMOrNone?.UpdateWorldBounds(GetWorldBounds());
        PrototypeCubeModel.Built += position =>
        {
            if (removedCubes.ContainsKey(position))
                removedCubes[position] = default;
        };
    }

    public override bool RequiresResetToEdit => removedCubes.Count > 0;

    /// <summary>Puts back what explosions took.</summary>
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

    /// <summary>Somewhere on it, in the world.</summary>
    public Vector3 GetRandomCubePos() => PrototypeCubeModel.GetRandomCubePos(SceneObject);

    void Heal(IntVector position)
    {
        if (this[position] is { BrokenSides: not 0 } cube)
            AddCubeNetworkUpdate(position, cube.Broken(0));
    }

    // The ground can't be selected as a thing.

    public override void Select(Color color)
    {
    }

    public override void DeSelect()
    {
    }
}
