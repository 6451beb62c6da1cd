namespace Pavuro.Model;

/// <summary>Creates cubes with moved corners. Positions inside a cell are in quarters, from 0 to 4.</summary>
public static class CubeShapes
{
    // The end of the cell (0 or 1 on each axis) at which each corner is, in the order of the corners.
    static readonly (int X, int Y, int Z)[] ends = [(0, 1, 0), (1, 1, 0), (1, 1, 1), (0, 1, 1), (0, 0, 1), (1, 0, 1), (1, 0, 0), (0, 0, 0)];

    /// <summary>A box that fills a part of the cell.</summary>
    public static CubeCell Box(byte material, int x0, int y0, int z0, int x1, int y1, int z1) =>
        Of(material, (x, y, z) => (x == 0 ? x0 : x1, y == 0 ? y0 : y1, z == 0 ? z0 : z1));

    /// <summary>A cube whose top rises from the near to the far side.</summary>
    public static CubeCell Slope(byte material, int near = 0, int far = 4) =>
        Of(material, (x, y, z) => (4 * x, y == 0 ? 0 : z == 0 ? near : far, 4 * z));

    /// <summary>A cube whose underside rises from the near to the far side.</summary>
    public static CubeCell Underside(byte material, int near = 0, int far = 4) =>
        Of(material, (x, y, z) => (4 * x, y == 1 ? 4 : z == 0 ? near : far, 4 * z));

    /// <summary>A cube that is narrower at the top than at the bottom.</summary>
    public static CubeCell Taper(byte material, int bottom, int top, int height = 4) =>
        Of(material, (x, y, z) => (End(x, y == 0 ? bottom : top), y * height, End(z, y == 0 ? bottom : top)));

    /// <summary>
    /// A cube with corners at the positions that the function returns. It receives the corner's end, 0 or 1, on each axis.
    /// </summary>
    public static CubeCell Of(byte material, Func<int, int, int, (int X, int Y, int Z)> corner)
    {
        ulong corners = 0;
        for (int i = 0; i < 8; i++)
        {
            var (x, y, z) = corner(ends[i].X, ends[i].Y, ends[i].Z);
            corners |= (ulong)(25 * x + 5 * y + z) << 8 * i;
        }
        return new(corners, new CubeCell(material).Materials);
    }

    /// <summary>The same cube with moved corners. The function receives the end and position of each corner.</summary>
    public static CubeCell Move(CubeCell cube, Func<(int X, int Y, int Z), (int X, int Y, int Z), (int X, int Y, int Z)> corner)
    {
        ulong corners = 0;
        for (int i = 0; i < 8; i++)
        {
            int at = cube[(Corner)i];
            var (x, y, z) = corner(ends[i], (at / 25, at / 5 % 5, at % 5));
            corners |= (ulong)(25 * x + 5 * y + z) << 8 * i;
        }
        return new(corners, cube.Materials);
    }

    /// <summary>The same cube with another material on top.</summary>
    public static CubeCell Cover(CubeCell cube, byte material) => new(cube.Corners, cube.Materials & ~0xFFUL | material);

    /// <summary>
    /// The same cube, rotated by a quarter turn from the far side to the right. All its sides must have the same material.
    /// </summary>
    public static CubeCell Turn(CubeCell cube)
    {
        ulong corners = 0;
        for (int i = 0; i < 8; i++)
        {
            int at = cube[(Corner)i], end = Array.IndexOf(ends, (ends[i].Z, ends[i].Y, 1 - ends[i].X));
            corners |= (ulong)(25 * (at % 5) + 5 * (at / 5 % 5) + 4 - at / 25) << 8 * end;
        }
        return new(corners, cube.Materials);
    }

    /// <summary>The same cube, mirrored horizontally. All its sides must have the same material.</summary>
    public static CubeCell Mirror(CubeCell cube)
    {
        ulong corners = 0;
        for (int i = 0; i < 8; i++)
        {
            int at = cube[(Corner)i], end = Array.IndexOf(ends, (1 - ends[i].X, ends[i].Y, ends[i].Z));
            corners |= (ulong)(25 * (4 - at / 25) + at % 25) << 8 * end;
        }
        return new(corners, cube.Materials);
    }

    static int End(int end, int width) => end == 0 ? (4 - width) / 2 : (4 + width) / 2;
}
