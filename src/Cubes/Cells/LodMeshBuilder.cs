namespace Pavuro.Cubes;

/// <summary>
/// Creates simplified cubes for distant models (LOD), with far fewer faces. The cubes have no cut corners, thin plates are painted onto the
/// adjacent cubes, and smaller shapes are omitted.
/// </summary>
static class LodMeshBuilder
{
    /// <summary>In quarters of a cell.</summary>
    const int Whole = 4, Thin = 1, Half = Whole * Whole * Whole / 2, Plate = Whole * Whole / 2;

    internal static CellGrid Of(CellGrid cells)
    {
        var far = new CellGrid();
        foreach (var (x, y, z) in cells)
        {
            var cube = cells[x, y, z];
            var (low, high) = Extent(cube);
            if ((high.X - low.X) * (high.Y - low.Y) * (high.Z - low.Z) >= Half)
                far.Set(x, y, z, new(CubeCell.FullCorners, cube.Materials));
        }
        foreach (var (x, y, z) in cells)
        {
            if (far.IsSolid(x, y, z))
                continue;
            var cube = cells[x, y, z];
            var (low, high) = Extent(cube);
            if ((high.X - low.X + high.Z - low.Z - Thin) * (high.Y - low.Y) < Plate)
                continue;
            if (high.Z <= Thin)
                Paint(x, y, z - 1, Face.Back);
            else if (low.Z >= Whole - Thin)
                Paint(x, y, z + 1, Face.Front);
            else if (high.X <= Thin)
                Paint(x - 1, y, z, Face.Right);
            else if (low.X >= Whole - Thin)
                Paint(x + 1, y, z, Face.Left);

            void Paint(int x, int y, int z, Face face)
            {
                if ((uint)(x | z) >= CellGrid.Size || !far.IsSolid(x, y, z))
                    return;
                int shift = 8 * (int)face;
                far.Set(x, y, z, new(CubeCell.FullCorners, far[x, y, z].Materials & ~(0xFFUL << shift) | (ulong)cube[face] << shift));
            }
        }
        return far;
    }

    /// <summary>The bounding box of a cube within its cell.</summary>
    static (IntVector Low, IntVector High) Extent(CubeCell cube)
    {
        int lowX = Whole, lowY = Whole, lowZ = Whole, highX = 0, highY = 0, highZ = 0;
        for (int i = 0; i < 8; i++)
        {
            int corner = cube[(Corner)i], x = corner / 25, y = corner / 5 % 5, z = corner % 5;
            (lowX, lowY, lowZ) = (Math.Min(lowX, x), Math.Min(lowY, y), Math.Min(lowZ, z));
            (highX, highY, highZ) = (Math.Max(highX, x), Math.Max(highY, y), Math.Max(highZ, z));
        }
        return (new(lowX, lowY, lowZ), new(highX, highY, highZ));
    }
}
