/*
 * Sends each runtime event to the code that carries it out: explosions to RemoveCubesWithinRadius,
 * added small cubes straight into the fine grid, and the rest to RemoveOneCube. Both removal paths
 * take out coarse cubes with RemoveFromTerrain. Changes go through the two models passed in, which
 * lets TerrainConflicts replay events on drafts.
 */
namespace Pavuro.Cubes;

/// <summary>Removes destroyed cubes from the terrain. All clients compute the same result from the same events.</summary>
public static partial class RemoveCubes
{
    /// <summary>Returns whether anything broke.</summary>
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

    /// <summary>Also marks the adjacent faces, which become visible, as broken.</summary>
    static void RemoveFromTerrain(ICubeModel terrain, IntVector cell)
    {
        // Read before the removal, since Cover needs the corners of the cube that is gone.
        var cube = terrain[cell];
        terrain.RemoveCubeNetworkUpdate(cell);
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var beside = Cube.GetCubePosAboveFace(cell, face);
            var neighbor = terrain[beside];
            // The XOR swaps 0 with 1, 2 with 3 and 4 with 5, which gives the neighbor's face that
            // touched the removed cube.
            if (!neighbor.IsEmpty && FaceShape.Cover(cube.Corners, neighbor.Corners, face))
                terrain.AddCubeNetworkUpdate(beside, neighbor.Broken(neighbor.BrokenSides | (FaceFlags)(1 << ((int)face ^ 1))));
        }
    }
}
