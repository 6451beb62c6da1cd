namespace Pavuro.Client.Cubes;

/// <summary>
/// What two players do to the ground in the same instant happens in one order here and in the other there, and where craters touch the
/// order decides which cubes stand and how they are shaped. This finds those cubes, so that they can go for everybody.
/// </summary>
sealed class TerrainDisputes(Func<byte, PhysicalProperties> getPhysicalProperites)
{
    /// <summary>In seconds: by then the others know of an event, and theirs from before are here, even on a slow machine.</summary>
    const float UnderWay = 3;

    /// <summary>In small cubes: farther apart, events have nothing to do with each other.</summary>
    const int Reach = 16;

    /// <summary>With what the cells held before that it changed.</summary>
    readonly record struct Past(RuntimeEvent Change, bool IsOwn, float Time, Dictionary<IntVector, CubeCell> Terrain, Dictionary<IntVector, CubeCell> FineGrainedTerrain);

    readonly List<Past> recent = [];

    public void Clear() => recent.Clear();

    /// <summary>An event of this player, before it happens.</summary>
    public void AddOwn(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        var (ground, pieces) = (new CubeModelDraft(terrain), new CubeModelDraft(fineGrainedTerrain));
        // Nobody hears of an explosion that breaks nothing.
        if (RemoveCubes.Apply(change, ground, pieces, getPhysicalProperites) || change is SingleCubeFineGrainedEvent)
            recent.Add(new(change, true, Time.Now, ground.Undo(), pieces.Undo()));
    }

    /// <summary>An event of another player, before it happens.</summary>
    /// <returns>The small cubes that would be otherwise if he hadn't known yet of all that this player has done.</returns>
    public HashSet<IntVector> AddForeign(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        var disputed = new HashSet<IntVector>();
        recent.RemoveAll(static past => Time.Now - past.Time > UnderWay);
        if (!recent.Exists(static past => past.IsOwn))
            return disputed;

        var (ground, pieces) = (new CubeModelDraft(terrain), new CubeModelDraft(fineGrainedTerrain));
        RemoveCubes.Apply(change, ground, pieces, getPhysicalProperites);
        var (terrainBefore, fineGrainedBefore) = (new Dictionary<IntVector, CubeCell>(), new Dictionary<IntVector, CubeCell>());
        for (int i = recent.Count - 1; i >= 0; i--)
        {
            foreach (var (cell, cube) in recent[i].Terrain)
                terrainBefore[cell] = cube;
            foreach (var (cell, cube) in recent[i].FineGrainedTerrain)
                fineGrainedBefore[cell] = cube;
            if (!recent[i].IsOwn || !IsNear(recent[i].Change.Position - change.Position))
                continue;
            var (otherGround, otherPieces) = (new CubeModelDraft(terrain, terrainBefore), new CubeModelDraft(fineGrainedTerrain, fineGrainedBefore));
            RemoveCubes.Apply(change, otherGround, otherPieces, getPhysicalProperites);
            foreach (var past in recent.Skip(i))
                RemoveCubes.Apply(past.Change, otherGround, otherPieces, getPhysicalProperites);
            disputed.UnionWith(otherPieces.ChangedCells.Concat(pieces.ChangedCells).Where(cell => pieces[cell].Corners != otherPieces[cell].Corners));
        }
        recent.Add(new(change, false, Time.Now, ground.Undo(), pieces.Undo()));
        return disputed;

        static bool IsNear(IntVector away) => Math.Abs(away.X) <= Reach && Math.Abs(away.Y) <= Reach && Math.Abs(away.Z) <= Reach;
    }
}
