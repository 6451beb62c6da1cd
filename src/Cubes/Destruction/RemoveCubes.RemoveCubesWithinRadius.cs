namespace Pavuro.Cubes;

public static partial class RemoveCubes
{
    /// <summary>
    /// Explosions. Terrain cubes that they reach crumble into small ones; of these the near ones go, and those along the rim lose a
    /// corner.
    /// </summary>
    public static class RemoveCubesWithinRadius
    {
        /// <summary>Which way the break runs through a cube on the rim.</summary>
        enum RemoveStyle
        {
            OnEdgeLeftUp = 0,
            OnEdgeRightUp = 1,
            OnEdgeRightDown = 2,
            OnEdgeLeftDown = 3,
            Completely = 4,
        }

        /// <summary>Cubes with an upright edge pushed in, by <see cref="RemoveStyle"/>; the first corner's byte is the lowest.</summary>
        static readonly ulong[] cornerCubes = [0x00646868_7C7C7814, 0x64646804_187C7878, 0x00006804_187C1414, 0x00640404_18187814];

        /// <param name="position">The explosion's middle on the small cubes' grid.</param>
        /// <returns>Whether any small cube went.</returns>
        public static bool HandleRemoveCubes(ICubeModel terrain, ICubeModel fineGrainedTerrain, IntVector position,
            in ExplosionEvent.ExplosionValues values, Func<byte, PhysicalProperties> getPhysicalProperites)
        {
            var blast = new Blast(terrain, CubeMathFunctions.FromLocalPosToLocalPos(position, terrain, fineGrainedTerrain),
                CubeMathFunctions.FineGrainedLocalPosToTerrainLocalPos(position), values, getPhysicalProperites);
            RemoveCubesTerrain(terrain, fineGrainedTerrain, blast);
            return RemoveCubesSmooth(fineGrainedTerrain,
                new(fineGrainedTerrain, position, position.ToVector3(), values, getPhysicalProperites));
        }

        /// <summary>For developers: writes down how an explosion's damage falls off, ring by ring.</summary>
        /// <param name="radius">In cells.</param>
        public static void TestFallOffValues(float radius, float centerDamage)
        {
            foreach (var ring in FallOffValue.Create(radius, centerDamage))
                Log.Info($"squareDistance: {ring.SquaredDistance}. damage {ring.Damage}.");
        }

        static void RemoveCubesTerrain(ICubeModel terrain, ICubeModel fineGrainedTerrain, in Blast blast)
        {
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
                    }
        }

        /// <summary>
        /// Goes through the cells in columns along z and shapes the cubes where a column enters the crater and leaves it.
        /// </summary>
        static bool RemoveCubesSmooth(ICubeModel terrain, in Blast blast)
        {
            bool isAnyRemoved = false;
            for (int x = 0; x < blast.Size; x++)
                for (int y = 0; y < blast.Size; y++)
                {
                    var before = DestructionState.NotDestroyed;
                    bool isIntact = false;
                    // What was taken from the cell before this one.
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
                            continue;
                        terrain.RemoveCubeNetworkUpdate(cell);
                        removed = cube;
                        isAnyRemoved = true;
                    }
                }
            return isAnyRemoved;
        }

        /// <summary>Only a cube with intact ground beside it, on the crater's outer side, has something to hold on to.</summary>
        static RemoveStyle FindStyle(ICubeModel terrain, in Blast blast, int x, IntVector cell, bool isLeaving)
        {
            bool isLowerHalf = x < blast.HalfSize;
            var outside = cell + new IntVector(isLowerHalf ? -1 : 1, 0, 0);
            var neighbour = terrain[outside];
            if (neighbour.IsEmpty || blast.CalculateCubeDestruction(outside, neighbour) != DestructionState.NotDestroyed)
                return RemoveStyle.Completely;
            return (isLowerHalf, isLeaving) switch
            {
                (false, true) => RemoveStyle.OnEdgeRightUp,
                (false, false) => RemoveStyle.OnEdgeLeftUp,
                (true, true) => RemoveStyle.OnEdgeRightDown,
                (true, false) => RemoveStyle.OnEdgeLeftDown,
            };
        }

        /// <summary>False when nothing of the cube is to be left: an earlier explosion broke it another way.</summary>
        static bool Shape(ICubeModel terrain, IntVector cell, CubeCell cube, RemoveStyle style)
        {
            if (style == RemoveStyle.Completely || !cube.IsFull && cube.Corners != cornerCubes[(int)style])
                return false;
            terrain.AddCubeNetworkUpdate(cell, new(cornerCubes[(int)style], cube.Materials, cube.BrokenSides));
            return true;
        }
    }
}

/// <summary>What an explosion does to a cube.</summary>
enum DestructionState
{
    CompletelyDestroyed = 0,

    /// <summary>A coarse cube crumbles into small ones; a small one goes, or stays with a corner broken off.</summary>
    OnEdgeOfDestruction = 1,
    NotDestroyed = 2,
}
