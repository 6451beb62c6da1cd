namespace Pavuro.Cubes;

/// <summary>What breaks out of the terrain. Every client computes it alike from the same events.</summary>
public static partial class RemoveCubes
{
    /// <summary>Whether anything broke.</summary>
    public static bool Apply(RuntimeEvent change, ICubeModel terrain, ICubeModel fineGrainedTerrain,
        Func<byte, PhysicalProperties> getPhysicalProperites)
    {
        switch (change)
        {
            case ExplosionEvent explosion:
                return RemoveCubesWithinRadius.HandleRemoveCubes(terrain, fineGrainedTerrain, explosion.Position,
                    explosion.ExplosionValuesStruct, getPhysicalProperites);
            case SingleCubeFineGrainedEvent { RuntimeEventType: RuntimeEventType.FineGrainedSingleCubeAdd } added:
                fineGrainedTerrain.AddCubeNetworkUpdate(added.Position, new(added.Material));
                return false;
            default:
                return RemoveOneCube.HandleRemoveOneCube(change.Position, terrain, fineGrainedTerrain);
        }
    }

    /// <summary>What lay against the cube, unseen, shows broken ground from now on.</summary>
    static void RemoveFromTerrain(ICubeModel terrain, IntVector cell)
    {
        var cube = terrain[cell];
        terrain.RemoveCubeNetworkUpdate(cell);
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var beside = Cube.GetCubePosAboveFace(cell, face);
            var neighbour = terrain[beside];
            if (!neighbour.IsEmpty && FaceShape.Cover(cube.Corners, neighbour.Corners, face))
                terrain.AddCubeNetworkUpdate(beside, neighbour.Broken(neighbour.BrokenSides | (FaceFlags)(1 << ((int)face ^ 1))));
        }
    }
}
