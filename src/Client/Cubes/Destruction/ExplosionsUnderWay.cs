namespace Pavuro.Client.Cubes;

/// <summary>
/// Explosions that two players set off in the same instant happen in one order here and in the other there, and where the craters touch
/// the order decides which cubes stand and how they are shaped. This finds them, so that they can go for everybody.
/// </summary>
sealed class ExplosionsUnderWay(Func<byte, PhysicalProperties> getPhysicalProperites)
{
    /// <summary>In seconds: by then the others know of an explosion, and theirs from before are here.</summary>
    const float Longest = 1;

    readonly List<(ExplosionEvent Explosion, Dictionary<IntVector, CubeCell> Terrain, Dictionary<IntVector, CubeCell> FineGrainedTerrain, float Time)> own = [];

    /// <summary>An explosion of this player, before it happens.</summary>
    public void Add(ExplosionEvent explosion, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        var (ground, pieces) = (new CubeModelDraft(terrain), new CubeModelDraft(fineGrainedTerrain));
        if (Break(explosion, ground, pieces))
            own.Add((explosion, ground.Undo(), pieces.Undo(), Time.Now));
    }

    /// <summary>The small cubes that an explosion of another player leaves here, but not alike with him. To be asked before it happens.</summary>
    public HashSet<IntVector> FindDisputed(ExplosionEvent explosion, ICubeModel terrain, ICubeModel fineGrainedTerrain)
    {
        var disputed = new HashSet<IntVector>();
        own.RemoveAll(static sent => Time.Now - sent.Time > Longest);
        if (own.Count == 0)
            return disputed;
        var here = new CubeModelDraft(fineGrainedTerrain);
        Break(explosion, new CubeModelDraft(terrain), here);
        foreach (var (sent, terrainBefore, fineGrainedBefore, _) in own)
        {
            var (ground, there) = (new CubeModelDraft(terrain, terrainBefore), new CubeModelDraft(fineGrainedTerrain, fineGrainedBefore));
            Break(explosion, ground, there);
            Break(sent, ground, there);
            disputed.UnionWith(there.ChangedCells.Where(cell => here.ContainsCube(cell) && here[cell].Corners != there[cell].Corners));
        }
        return disputed;
    }

    public void Clear() => own.Clear();

    bool Break(ExplosionEvent explosion, CubeModelDraft terrain, CubeModelDraft fineGrainedTerrain) => RemoveCubes.RemoveCubesWithinRadius.HandleRemoveCubes(
        terrain, fineGrainedTerrain, explosion.Position, explosion.ExplosionValuesStruct, getPhysicalProperites);
}
