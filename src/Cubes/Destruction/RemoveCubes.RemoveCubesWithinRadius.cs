namespace Pavuro.Cubes;

public static partial class RemoveCubes
{
    /// <summary>
    /// Handles explosions. Terrain cubes in range are split into small cubes. Of these, the nearer ones are removed, and those at the edge
    /// lose a corner.
    /// </summary>
    public static class RemoveCubesWithinRadius
    {
        /// <summary>The direction of the cut through a cube at the edge.</summary>
        enum RemoveStyle
        {
            OnEdgeLeftUp = 0,
            OnEdgeRightUp = 1,
            OnEdgeRightDown = 2,
            OnEdgeLeftDown = 3,
            Completely = 4,
        }

        /// <summary>Cubes with a vertical edge moved inwards, by <see cref="RemoveStyle"/>. The first corner is the lowest byte.</summary>
        static readonly ulong[] cornerCubes = [0x00646868_7C7C7814, 0x64646804_187C7878, 0x00006804_187C1414, 0x00640404_18187814];

        /// <param name="position">The explosion's center in the grid of small cubes.</param>
        /// <returns>Whether any cube was split, cut or removed. Later explosions affect small cubes differently.</returns>
        public static bool HandleRemoveCubes(ICubeModel terrain, ICubeModel fineGrainedTerrain, IntVector position,
            in ExplosionEvent.ExplosionValues values, Func<byte, PhysicalProperties> getPhysicalProperites)
        {
            var blast = new Blast(terrain, CubeMathFunctions.FromLocalPosToLocalPos(position, terrain, fineGrainedTerrain),
                CubeMathFunctions.FineGrainedLocalPosToTerrainLocalPos(position), values, getPhysicalProperites);
            bool isTerrainChanged = RemoveCubesTerrain(terrain, fineGrainedTerrain, blast);
            return RemoveCubesSmooth(fineGrainedTerrain,
                new(fineGrainedTerrain, position, position.ToVector3(), values, getPhysicalProperites)) || isTerrainChanged;
        }

        /// <summary>For developers: logs the damage of an explosion for each ring.</summary>
        /// <param name="radius">In cells.</param>
        public static void TestFallOffValues(float radius, float centerDamage)
        {
            foreach (var ring in FallOffValue.Create(radius, centerDamage))
                Log.Info($"squareDistance: {ring.SquaredDistance}. damage {ring.Damage}.");
        }

        static bool RemoveCubesTerrain(ICubeModel terrain, ICubeModel fineGrainedTerrain, in Blast blast)
        {
            bool isAnyChanged = false;
            for (int x = 0; x < blast.Size; x++)
                for (int y = 0; y < blast.Size; y++)
                    for (int z = 0; z < blast.Size; z++)
                    {
                        var cell = blast.LocalMin + new IntVector(x, y, z);
                        var cube = terrain[cell];
                        var state = cube.IsEmpty ? DestructionState.NotDestroyed : blast.CalculateCubeDestruction(cell, cube);
                        if (state == DestructionState.NotDestroyed)
                            continue;
                        if (state == DestructionState.OnEdgeOfDestruction)
                            MoveCubeFromCoarseToFine.MoveCube(terrain, fineGrainedTerrain, cell);
                        RemoveFromTerrain(terrain, cell);
                        isAnyChanged = true;
                    }
            return isAnyChanged;
        }

        /// <summary>Processes the cells in columns along z, and cuts the cubes where a column enters and leaves the crater.</summary>
        static bool RemoveCubesSmooth(ICubeModel terrain, in Blast blast)
        {
            bool isAnyChanged = false;
            for (int x = 0; x < blast.Size; x++)
                for (int y = 0; y < blast.Size; y++)
                {
                    var before = DestructionState.NotDestroyed;
                    bool isIntact = false;
                    // The cube removed from the previous cell.
                    CubeCell removed = default;
                    for (int z = 0; z < blast.Size; z++)
                    {
                        var cell = blast.LocalMin + new IntVector(x, y, z);
                        var cube = terrain[cell];
                        var removedBefore = removed;
                        removed = default;
                        if (cube.IsEmpty)
                        {
                            isIntact = false;
                            continue;
                        }

                        var state = blast.CalculateCubeDestruction(cell, cube);
                        if (state == DestructionState.NotDestroyed)
                        {
                            if (before == DestructionState.OnEdgeOfDestruction && !removedBefore.IsEmpty)
                                Shape(terrain, cell - new IntVector(0, 0, 1), removedBefore, FindStyle(terrain, blast, x,
                                    cell - new IntVector(0, 0, 1), isLeaving: true));
                            before = DestructionState.NotDestroyed;
                            isIntact = true;
                            continue;
                        }
                        bool isEntering = isIntact && before == DestructionState.NotDestroyed
                            && state == DestructionState.OnEdgeOfDestruction;
                        before = state;
                        isIntact = false;
                        if (isEntering && Shape(terrain, cell, cube, FindStyle(terrain, blast, x, cell, isLeaving: false)))
                        {
                            isAnyChanged |= cube.IsFull;
                            continue;
                        }
                        terrain.RemoveCubeNetworkUpdate(cell);
                        removed = cube;
                        isAnyChanged = true;
                    }
                }
            return isAnyChanged;
        }

        /// <summary>Returns the cut for a cube. It is only kept if there is an intact cube next to it, outside the crater.</summary>
        static RemoveStyle FindStyle(ICubeModel terrain, in Blast blast, int x, IntVector cell, bool isLeaving)
        {
            bool isLowerHalf = x < blast.HalfSize;
            var outside = cell + new IntVector(isLowerHalf ? -1 : 1, 0, 0);
            var neighbor = terrain[outside];
            if (neighbor.IsEmpty || blast.CalculateCubeDestruction(outside, neighbor) != DestructionState.NotDestroyed)
                return RemoveStyle.Completely;
            return (isLowerHalf, isLeaving) switch
            {
                (false, true) => RemoveStyle.OnEdgeRightUp,
                (false, false) => RemoveStyle.OnEdgeLeftUp,
                (true, true) => RemoveStyle.OnEdgeRightDown,
                (true, false) => RemoveStyle.OnEdgeLeftDown,
            };
        }

        /// <summary>Returns false if the cube must be removed completely, or if an earlier explosion cut it differently.</summary>
        static bool Shape(ICubeModel terrain, IntVector cell, CubeCell cube, RemoveStyle style)
        {
            if (style == RemoveStyle.Completely || !cube.IsFull && cube.Corners != cornerCubes[(int)style])
                return false;
            terrain.AddCubeNetworkUpdate(cell, new(cornerCubes[(int)style], cube.Materials, cube.BrokenSides));
            return true;
        }
    }
}

enum DestructionState
{
    CompletelyDestroyed = 0,

    /// <summary>Coarse cubes are split into small ones. Small cubes are removed or lose a corner.</summary>
    OnEdgeOfDestruction = 1,
    NotDestroyed = 2,
}
