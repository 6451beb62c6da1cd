/*
 * Computes a landscape from hashed noise, so the same arguments give the same cubes and no cell
 * needs to be stored. Rows walks the land slice by slice along z, finds the height of each column
 * with ColumnAt, asks CubeAt for the cells and joins equal neighbors into rows. Data writes those
 * rows as bytes, with their count in front. HeightAt is the common base of ground and towers, and
 * can also be used to place things on the land.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// Hills with caves, ponds of ice and lava, and a few towers, made of cubes: half a million with the default size. With
/// <paramref name="slopes"/>, the corners of the top cubes follow the slope of the land.
/// </summary>
public sealed class RollingTerrain(int size = 256, int depth = 8, bool slopes = true, int seed = 1)
{
    const byte Grass = 11, LightGrass = 10, Earth = 8, Sand = 3, Rock = 21, DarkRock = 22, Snow = 20, Ice = 25, Lava = 26,
        Brick = 30, Wood = 31;

    /// <summary>Minimum height of the land, in cells. Ponds are at this height.</summary>
    const int Shore = 11;

    /// <summary>All cubes in rows along x, in the order of a prototype's data.</summary>
    public IEnumerable<CubeRow> Rows()
    {
        // The land runs from -half to half - 1, so a size of 256 covers -128 to 127.
        int half = size / 2;
        var columns = new Column[size];
        for (int z = -half; z < half; z++)
        {
            int low = int.MaxValue, high = int.MinValue;
            for (int x = -half; x < half; x++)
            {
                var column = columns[x + half] = ColumnAt(x, z);
                // The range leaves out nothing: CubeAt is empty from depth cells below the top
                // downward, and towers end at most 7 cells above it.
                low = Math.Min(low, column.Top - depth);
                high = Math.Max(high, column.Top + 8);
            }
            for (int y = low; y <= high; y++)
            {
                int start = 0;
                CubeCell row = default;
                // Goes one step past the edge, where the empty cube ends a row that is still open.
                for (int x = -half; x <= half; x++)
                {
                    var cube = x < half ? CubeAt(x, y, z, columns[x + half]) : default;
                    // A row also ends at the greatest length its record can hold. Equal cubes from
                    // x = 3 to 6 give one row with start 3 and length 4.
                    if (cube == row && x - start < CubeDataPacker.RowMaxLength)
                        continue;
                    if (!row.IsEmpty)
                        yield return new(new(start, y, z), x - start, row);
                    (start, row) = (x, cube);
                }
            }
        }
    }

    /// <summary>The same data in the binary format of prototypes.</summary>
    public byte[] Data()
    {
        var stream = new BytePacker();
        int count = 0;
        // Holds the place of the count, which is known only after all rows are written.
        stream.Write(0);
        var (corners, materials) = (new byte[8], new byte[6]);
        foreach (var row in Rows())
        {
            stream.Write(row.Start.X);
            stream.Write(row.Start.Y);
            stream.Write(row.Start.Z);
            // Position of the record's first byte. It is written without the row's length, so it
            // is read back, completed and overwritten, and the stream then returns to its end for
            // the next row.
            int flags = stream.Length;
            row.Cube.CopyTo(corners, materials);
            CubeDataPacker.WriteCompressedCubeData(stream, corners, materials);
            stream.Position = flags;
            byte record = stream.ReadByte();
            stream.Position = flags;
            stream.Write(CubeDataPacker.SetCubesInRow(record, row.Length));
            stream.Position = stream.Length;
            count++;
        }
        stream.Position = 0;
        stream.Write(count);
        return stream.ToArray();
    }

    public float HeightAt(float x, float z)
    {
        // The three layers add up to 0 to 30.5; lower parts are raised to 12, which makes the flat
        // ponds.
        float hills = Noise(x / 61, z / 61, 0) * 22 + Noise(x / 23, z / 23, 1) * 7 + Noise(x / 9, z / 9, 2) * 1.5f;
        return MathF.Max(hills, Shore + 1);
    }

    /// <summary>The highest cell of the ground, and its shape.</summary>
    readonly record struct Column(int Top, CubeCell Surface);

    Column ColumnAt(int x, int z)
    {
        Span<int> quarters = stackalloc int[4];
        // Heights of the four corners in quarter cells, going around the cell. Cells are centered
        // on whole numbers, so neighboring columns sample the same points and their slopes meet.
        for (int i = 0; i < 4; i++)
            quarters[i] = (int)MathF.Round(HeightAt(x + (i is 1 or 2 ? 0.5f : -0.5f), z + (i is 2 or 3 ? 0.5f : -0.5f)) * 4);
        int highest = Math.Max(Math.Max(quarters[0], quarters[1]), Math.Max(quarters[2], quarters[3]));
        // Rounds up to the cell that contains the highest corner: 49 quarters give 52 / 4 - 1 =
        // 12, and the minimum of 48 gives 11, the shore.
        int top = (highest + 3) / 4 - 1;
        var corners = CubeBase.IdentityByteCorners;
        // Lowers a top corner by 5 for each quarter that the land lies below the cell's upper
        // face, at most 20. In cell 12 that face is at 52, so a corner at 49 sinks by 15.
        if (slopes)
            for (int i = 0; i < 4; i++)
                corners[i] -= (byte)(5 * Math.Clamp(4 * top + 4 - quarters[i], 0, 4));
        return new(top, new(corners, Cube.CreateMaterialArray(GroundAt(x, top, z, top))));
    }

    CubeCell CubeAt(int x, int y, int z, Column column)
    {
        if (y == column.Top)
            return column.Surface;
        if (y > column.Top)
            return y <= column.Top + 7 ? Tower(x, y, z) : default;
        // Caves start three cells below the top, so the surface keeps a roof of solid cells.
        return y <= column.Top - depth || y < column.Top - 2 && IsCave(x, y, z) ? default : new(GroundAt(x, y, z, column.Top));
    }

    /// <summary>
    /// Chooses by the height of the column first, then by the depth of the cell in it. With a top
    /// of 20, cells 20 and 19 are grass, 18 and 17 earth, and the rest dark rock.
    /// </summary>
    byte GroundAt(int x, int y, int z, int top)
    {
        if (top <= Shore)
            return y == top ? Noise(x / 40f, z / 40f, 5) > 0.62f ? Lava : Ice : Sand;
        if (top == Shore + 1)
            return Sand;
        if (top > 21)
            return y == top && top > 23 ? Snow : Rock;
        if (y < top - 1)
            return y > top - 4 ? Earth : DarkRock;
        return Noise(x / 13f, z / 13f, 4) > 0.55f ? LightGrass : Grass;
    }

    /// <summary>Small towers, several in each region.</summary>
    CubeCell Tower(int x, int y, int z)
    {
        // Rounds down to a multiple of 32, also below zero: -18 becomes -32, which gives inX = 2.
        // Each square of 32 by 32 cells has at most one tower, 5 by 5 cells wide.
        int cellX = x & ~31, cellZ = z & ~31, inX = x - cellX - 12, inZ = z - cellZ - 12;
        // The cast turns negative offsets into huge numbers, so one comparison checks both ends.
        if ((uint)inX > 4 || (uint)inZ > 4 || Hash(cellX, cellZ, 9) % 3 != 0)
            return default;
        // Taken at the tower's middle for all its cells, so that the top is level on sloping
        // ground.
        int floor = (int)HeightAt(cellX + 14, cellZ + 14);
        bool wall = inX is 0 or 4 || inZ is 0 or 4;
        // Every other wall cell gets a battlement. Below, walls have a doorway on two opposite
        // sides, and a wooden ceiling closes the inside.
        if (y >= floor + 5)
            return y == floor + 5 && wall && (inX + inZ & 1) == 0 ? new(Brick) : default;
        if (wall)
            return inX == 2 && y < floor + 3 ? default : new(Brick);
        return y == floor + 4 ? new(Wood) : default;
    }

    /// <summary>
    /// Hollow where two noises are both near their middle value, which leaves winding tunnels.
    /// Noise takes only two coordinates, so the height is mixed into them.
    /// </summary>
    bool IsCave(int x, int y, int z) =>
        MathF.Abs(Noise(x / 17f + y / 11f, z / 17f, 6) - 0.5f) < 0.07f && MathF.Abs(Noise(x / 15f, z / 15f - y / 9f, 7) - 0.5f) < 0.16f;

    /// <summary>Smooth noise from 0 to 1.</summary>
    float Noise(float x, float z, int layer)
    {
        // Floor and not a cast, which would round -0.5 to 0 and make the fraction negative.
        int cellX = (int)MathF.Floor(x), cellZ = (int)MathF.Floor(z);
        float u = Smooth(x - cellX), v = Smooth(z - cellZ);
        float near = float.Lerp(Value(cellX, cellZ), Value(cellX + 1, cellZ), u);
        float far = float.Lerp(Value(cellX, cellZ + 1), Value(cellX + 1, cellZ + 1), u);
        return float.Lerp(near, far, v);

        float Value(int a, int b) => (Hash(a, b, layer) & 0xffff) / 65535f;

        // Flat at 0 and 1, so no creases show at the borders of noise cells.
        static float Smooth(float t) => t * t * (3 - 2 * t);
    }

    uint Hash(int x, int z, int layer)
    {
        // Relies on overflow wrapping around. Layers stay below 31, so those of different seeds do
        // not coincide.
        uint hash = (uint)(x * 374761393 + z * 668265263 + (layer + seed * 31) * 974711);
        hash = (hash ^ hash >> 13) * 1274126177;
        return hash ^ hash >> 16;
    }
}
