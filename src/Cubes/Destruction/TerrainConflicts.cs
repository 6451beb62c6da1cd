namespace Pavuro.Cubes;

/// <summary>
/// Finds cubes with an ambiguous state after two players changed the terrain at the same moment. Each client then applies the changes in a
/// different order, and where craters touch, the order affects which cubes remain and how they are cut. These cubes can then be removed for
/// everybody.
/// </summary>
public sealed class TerrainConflicts(Func<byte, PhysicalProperties> getPhysicalProperites)
{
    /// <summary>
    /// In seconds. After this time, others have received an event, and their earlier events have arrived here, even on slow machines.
    /// </summary>
    const float MaxDelay = 3;

    /// <summary>In small cubes. Events that are farther apart don't affect each other.</summary>
    const int MaxDistance = 16;

    /// <summary>A recent event and the previous content of the cells that it changed.</summary>
    readonly record struct Past(RuntimeEvent Change, bool IsOwn, float Time, Dictionary<IntVector, CubeCell> Terrain,
        Dictionary<IntVector, CubeCell> FineGrainedTerrain);

    readonly List<Past> recent = [];

    public void Clear() => recent.Clear();

    /// <summary>Applies a change of the local player. Returns whether anything broke.</summary>
    public bool ApplyLocal(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        RemoveOld();
        var (anyBroke, past) = Apply(change, isOwn: true, terrain, fineGrainedTerrain);
        // Explosions that break nothing aren't sent.
        if (anyBroke || change is SingleCubeFineGrainedEvent)
            recent.Add(past);
        return anyBroke;
    }

    /// <summary>Applies a change of another player. Returns whether anything broke.</summary>
    /// <param name="disputed">The small cubes that would be different if the other player hadn't yet known about all local changes.</param>
    public bool ApplyRemote(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain, out HashSet<IntVector> disputed)
    {
        disputed = [];
        RemoveOld();
        if (!recent.Exists(static past => past.IsOwn))
            return RemoveCubes.Apply(change, terrain, fineGrainedTerrain, getPhysicalProperites);

        var (anyBroke, latest) = Apply(change, isOwn: false, terrain, fineGrainedTerrain);
        Dictionary<IntVector, CubeCell> terrainBefore = new(latest.Terrain), fineGrainedBefore = new(latest.FineGrainedTerrain);
        for (int i = recent.Count - 1; i >= 0; i--)
        {
            foreach (var (cell, cube) in recent[i].Terrain)
                terrainBefore[cell] = cube;
            foreach (var (cell, cube) in recent[i].FineGrainedTerrain)
                fineGrainedBefore[cell] = cube;
            if (!recent[i].IsOwn || !IsNear(recent[i].Change.Position - change.Position))
                continue;
            var (otherGround, otherPieces) = (new CubeModelDraft(terrain, terrainBefore),
                new CubeModelDraft(fineGrainedTerrain, fineGrainedBefore));
            RemoveCubes.Apply(change, otherGround, otherPieces, getPhysicalProperites);
            foreach (var past in recent.Skip(i))
                RemoveCubes.Apply(past.Change, otherGround, otherPieces, getPhysicalProperites);
            disputed.UnionWith(otherPieces.ChangedCells.Where(cell => fineGrainedTerrain[cell].Corners != otherPieces[cell].Corners));
        }
        recent.Add(latest);
        return anyBroke;

        static bool IsNear(IntVector away) =>
            Math.Abs(away.X) <= MaxDistance && Math.Abs(away.Y) <= MaxDistance && Math.Abs(away.Z) <= MaxDistance;
    }

    void RemoveOld() => recent.RemoveAll(static past => Time.Now - past.Time > MaxDelay);

    (bool AnyBroke, Past Past) Apply(RuntimeEvent change, bool isOwn, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        var (ground, pieces) = (new CubeModelRecord(terrain), new CubeModelRecord(fineGrainedTerrain));
        bool anyBroke = RemoveCubes.Apply(change, ground, pieces, getPhysicalProperites);
        return (anyBroke, new(change, isOwn, Time.Now, ground.Before, pieces.Before));
    }
}

/// <summary>A temporary copy of a cube model. Changes don't affect the original.</summary>
/// <param name="changes">Cells that initially differ from the model.</param>
sealed class CubeModelDraft(ICubeModel model, IReadOnlyDictionary<IntVector, CubeCell> changes) : ICubeModel
{
    readonly Dictionary<IntVector, CubeCell> changes = new(changes);

    public Vector3 Scale => model.Scale;

    public IReadOnlyCollection<IntVector> ChangedCells => changes.Keys;

    public CubeCell this[IntVector position] => changes.TryGetValue(position, out var cube) ? cube : model[position];

    public bool ContainsCube(IntVector position) => !this[position].IsEmpty;

    public void AddCubeNetworkUpdate(IntVector position, CubeCell cube) => changes[position] = cube;

    public void RemoveCubeNetworkUpdate(IntVector position) => changes[position] = default;
}

/// <summary>Forwards all changes to a cube model, and stores the previous content of the changed cells.</summary>
sealed class CubeModelRecord(ICubeModel model) : ICubeModel
{
    public Dictionary<IntVector, CubeCell> Before { get; } = [];

    public Vector3 Scale => model.Scale;

    public CubeCell this[IntVector position] => model[position];

    public bool ContainsCube(IntVector position) => model.ContainsCube(position);

    public void AddCubeNetworkUpdate(IntVector position, CubeCell cube) => Keep(position).AddCubeNetworkUpdate(position, cube);

    public void RemoveCubeNetworkUpdate(IntVector position) => Keep(position).RemoveCubeNetworkUpdate(position);

    ICubeModel Keep(IntVector position)
    {
        Before.TryAdd(position, model[position]);
        return model;
    }
}
