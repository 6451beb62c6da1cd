namespace Pavuro.Cubes;

/// <summary>
/// What two players do to the ground in the same instant happens in one order here and in the other there, and where craters touch the
/// order decides which cubes stand and how they are shaped. This finds those cubes, so that they can go for everybody.
/// </summary>
public sealed class TerrainDisputes(Func<byte, PhysicalProperties> getPhysicalProperites)
{
    /// <summary>In seconds: by then the others know of an event, and theirs from before are here, even on a slow machine.</summary>
    const float UnderWay = 3;

    /// <summary>In small cubes: farther apart, events have nothing to do with each other.</summary>
    const int Reach = 16;

    /// <summary>With what the cells held before that it changed.</summary>
    readonly record struct Past(RuntimeEvent Change, bool IsOwn, float Time, Dictionary<IntVector, CubeCell> Terrain,
        Dictionary<IntVector, CubeCell> FineGrainedTerrain);

    readonly List<Past> recent = [];

    public void Clear() => recent.Clear();

    /// <summary>Lets an event of this player happen. Whether anything broke.</summary>
    public bool ApplyOwn(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        Forget();
        var (anyBroke, past) = Apply(change, isOwn: true, terrain, fineGrainedTerrain);
        // Nobody hears of an explosion that breaks nothing.
        if (anyBroke || change is SingleCubeFineGrainedEvent)
            recent.Add(past);
        return anyBroke;
    }

    /// <summary>Lets an event of another player happen. Whether anything broke.</summary>
    /// <param name="disputed">The small cubes that would be otherwise if he hadn't known yet of all that this player has done.</param>
    public bool ApplyForeign(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain, out HashSet<IntVector> disputed)
    {
        disputed = [];
        Forget();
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

        static bool IsNear(IntVector away) => Math.Abs(away.X) <= Reach && Math.Abs(away.Y) <= Reach && Math.Abs(away.Z) <= Reach;
    }

    void Forget() => recent.RemoveAll(static past => Time.Now - past.Time > UnderWay);

    (bool AnyBroke, Past Past) Apply(RuntimeEvent change, bool isOwn, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        var (ground, pieces) = (new CubeModelRecord(terrain), new CubeModelRecord(fineGrainedTerrain));
        bool anyBroke = RemoveCubes.Apply(change, ground, pieces, getPhysicalProperites);
        return (anyBroke, new(change, isOwn, Time.Now, ground.Before, pieces.Before));
    }
}

/// <summary>What would become of a cube model: all changes stay in here.</summary>
/// <param name="changes">Cells that are other than in the model from the start.</param>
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

/// <summary>Passes all changes on to a cube model, and keeps what the cells held before.</summary>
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
