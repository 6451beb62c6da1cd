/*
 * Deals with hits on single small cubes: CanRemoveCube weighs the damage so far against the cube's
 * toughness, and HandleRemoveOneCube carries out a removal. If the small cube isn't in the fine
 * grid, the coarse cube around it is split first. Neither method calls the other, so comparing
 * damage with toughness is up to the caller.
 */
namespace Pavuro.Cubes;

public static partial class RemoveCubes
{
    /// <summary>Handles hits that remove one small cube.</summary>
    public static class RemoveOneCube
    {
        /// <summary>Returns false if there is no cube.</summary>
        public static bool HandleRemoveOneCube(IntVector fineGrainedPosition, ICubeModel terrain, ICubeModel fineGrainedTerrain)
        {
            if (!fineGrainedTerrain.ContainsCube(fineGrainedPosition))
            {
                var cell = CubeMathFunctions.FromLocalPosToLocalPos(fineGrainedPosition, terrain, fineGrainedTerrain);
                if (!terrain.ContainsCube(cell))
                    return false;
                // The split reads the coarse cube, so it has to come before the removal.
                MoveCubeFromCoarseToFine.MoveCube(terrain, fineGrainedTerrain, cell);
                RemoveFromTerrain(terrain, cell);
            }
            // The split leaves out parts beyond the coarse cube's cuts, so the hit cube may still
            // be missing here.
            if (fineGrainedTerrain.ContainsCube(fineGrainedPosition))
                fineGrainedTerrain.RemoveCubeNetworkUpdate(fineGrainedPosition);
            return true;
        }

        /// <param name="damage">Total damage to the cube so far.</param>
        public static CubeDamageState CanRemoveCube(CubeCell cube, float damage, Func<byte, PhysicalProperties> getPhysicalProperites)
        {
            float toughness = cube.IsEmpty ? 0 : getPhysicalProperites(cube[Face.Top]).Toughness;
            // Zero toughness means that no damage counts. With a toughness of 10, damage of 10
            // destroys the cube and 9 doesn't.
            return toughness == 0 ? CubeDamageState.NoDamage
                : damage >= toughness ? CubeDamageState.Destroyed
                : CubeDamageState.ReceivedDamage;
        }
    }
}

public enum CubeDamageState
{
    NoDamage = 0,
    ReceivedDamage = 1,
    Destroyed = 2,
}
