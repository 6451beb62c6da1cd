namespace Pavuro.Cubes;

/// <summary>Computations shared by collision queries and editors.</summary>
public static class SharedCollisionFunctions
{
    /// <summary>
    /// The minimum and maximum cell of a box in a model's grid. Ignores overlaps of up to a hundredth of a cell, which are rounding errors.
    /// </summary>
    public static void GetVoxelBounds(out IntVector lowest, out IntVector highest, Bounds localBounds)
    {
        var rounding = new Vector3(0.01f);
        lowest = CubeMathFunctions.LocalPosToLocalIntVector(localBounds.Min + rounding);
        highest = CubeMathFunctions.LocalPosToLocalIntVector(localBounds.Max - rounding);
    }
}
