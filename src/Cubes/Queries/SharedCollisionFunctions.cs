namespace Pavuro.Cubes;

/// <summary>What collision queries and editors reckon alike.</summary>
public static class SharedCollisionFunctions
{
    /// <summary>The lowest and the highest cell of a box in a model's grid. A hundredth of a cell beyond a border is rounding.</summary>
    public static void GetVoxelBounds(out IntVector lowest, out IntVector highest, Bounds localBounds)
    {
        var rounding = new Vector3(0.01f);
        lowest = CubeMathFunctions.LocalPosToLocalIntVector(localBounds.Min + rounding);
        highest = CubeMathFunctions.LocalPosToLocalIntVector(localBounds.Max - rounding);
    }
}
