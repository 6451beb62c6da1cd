/*
 * Computes a landscape from seeded noise, without storing any grid. Rows asks CubeAt for every
 * cell and joins equal neighbors along x; Data writes those rows as bytes. CubeAt compares y with
 * the height of the column and then chooses between tower, cave, ground and sloped surface. All
 * randomness comes from Hash, so the same arguments give the same land, and any cell can be
 * computed on its own.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Content.Worlds;

/// <summary>
/// Hills with caves, ponds of ice and lava and a few towers, made of cubes: half a million with the default size. Corners of the
/// uppermost cubes follow the slope of the land where <paramref name="slopes"/> asks for it.
/// </summary>
public sealed class RollingTerrain(int size = 256, int depth = 8, bool slopes = true, int seed = 1)
{
    const byte Grass = 11, LightGrass = 10, Earth = 8, Sand = 3, Rock = 21, DarkRock = 22, Snow = 20, Ice = 25, Lava = 26, Brick = 30, Wood = 31;

    /// <summary>All cubes in rows along x, as a prototype's data holds them.</summary>
    public IEnumerable<CubeRow> Rows()
    {
        // An odd size loses one column: 257 gives -128 to 127, just like 256.
        int half = size / 2;
        for (int z = -half; z < half; z++)
        {
            // The vertical range is found per z, so that flat slices don't scan the height of the
            // tallest hill. The margin of 8 covers towers, which CubeAt allows up to 6 above the
            // ground.
            int low = int.MaxValue, high = int.MinValue;
            for (int x = -half; x < half; x++)
            {
                int top = TopOf(x, z);
                low = Math.Min(low, top - depth);
                high = Math.Max(high, top + 8);
            }
            for (int y = low; y <= high; y++)
            {
                int start = 0;
                CubeCell row = default;
                // One step past the edge yields an empty cube, which ends and emits the last run.
                for (int x = -half; x <= half; x++)
                {
                    var cube = x < half ? CubeAt(x, y, z) : default;
                    if (cube == row && x - start < CubeDataPacker.RowMaxLength)
                        continue;
                    // Empty runs are dropped, so the initial start of 0 never gets out.
                    if (!row.IsEmpty)
                        yield return new(new(start, y, z), x - start, row);
                    (start, row) = (x, cube);
                }
            }
        }
    }

    /// <summary>The same as the bytes of a prototype.</summary>
    public byte[] Data()
    {
        var stream = new BytePacker();
        int count = 0;
        // Reserves room for the row count, which is known only at the end. Both writes must be an
        // int, or the first row would be damaged.
        stream.Write(0);
        var (corners, materials) = (new byte[8], new byte[6]);
        foreach (var row in Rows())
        {
            stream.Write(row.Start.X);
            stream.Write(row.Start.Y);
            stream.Write(row.Start.Z);
            int flags = stream.Length;
            row.Cube.CopyTo(corners, materials);
            CubeDataPacker.WriteCompressedCubeData(stream, corners, materials);
            // The row length goes into the first byte of the cube record just written. Reading
            // moves the position, so it is set back again before the write, and then to the end
            // for the next row.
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
        // The sum ranges from 0 to 30.5. Values below 9 are squeezed towards 9, so 0 becomes 5.85,
        // and both branches meet at 9 without a step.
        float hills = Noise(x / 61, z / 61, 0) * 22 + Noise(x / 23, z / 23, 1) * 7 + Noise(x / 9, z / 9, 2) * 1.5f;
        // Flat shores below, terraces above.
        return hills < 9 ? 9 + (hills - 9) * 0.35f : hills;
    }

    int TopOf(int x, int z) => (int)MathF.Floor(HeightAt(x, z));

    CubeCell CubeAt(int x, int y, int z)
    {
        int top = TopOf(x, z);
        if (y > top)
            return y <= top + 6 ? Tower(x, y, z) : default;
        // Caves spare the top two layers, so the surface has no holes. With a top of 12 and a
        // depth of 8, cubes fill 5 to 12 and caves can only take 5 to 10.
        if (y <= top - depth || y < top - 1 && IsCave(x, y, z))
            return default;
        byte ground = GroundAt(x, y, z, top);
        if (y < top || ground is Ice or Lava)
            return new(ground);
        byte[] materials = ground is Grass or LightGrass ? [ground, Earth, Earth, Earth, Earth, Earth] : [ground, ground, ground, ground, ground, ground];
        return new(slopes ? SlopedCorners(x, y, z) : CubeBase.IdentityByteCorners, materials);
    }

    byte GroundAt(int x, int y, int z, int top)
    {
        // Columns are sorted by height first: ponds below 8, sand at 8 and 9, rock from 22 and
        // snow from 24.
        if (top < 8)
            return y == top ? Noise(x / 40f, z / 40f, 5) > 0.62f ? Lava : Ice : Sand;
        if (top < 10)
            return Sand;
        if (top > 21)
            return y == top && top > 23 ? Snow : Rock;
        if (y < top)
            return y > top - 3 ? Earth : DarkRock;
        return Noise(x / 13f, z / 13f, 4) > 0.55f ? LightGrass : Grass;
    }

    /// <summary>Upper corners lie at the land's height there, in quarter steps, never below the lower ones.</summary>
    byte[] SlopedCorners(int x, int y, int z)
    {
        var corners = CubeBase.IdentityByteCorners;
        for (int i = 0; i < 4; i++)
        {
            var corner = CubeDataPacker.ByteToVector3(corners[i]);
            // For a height of 12.6 and y 12, 0.6 * 4 rounds to step 2, and the corner byte drops
            // by 10. Five in that byte is a quarter of the height.
            int step = Math.Clamp((int)MathF.Round((HeightAt(x + corner.X, z + corner.Z) - y) * 4), 0, 4);
            corners[i] -= (byte)(5 * (4 - step));
        }
        // A cube without any height is none: keep its middle up.
        if (corners[0] % 25 < 5 && corners[1] % 25 < 5 && corners[2] % 25 < 5 && corners[3] % 25 < 5)
            corners[0] += 5;
        return corners;
    }

    CubeCell Tower(int x, int y, int z)
    {
        // The mask rounds down for negative numbers too: x = 45 gives cell 32 and inX 1, x = -5
        // gives cell -32 and inX 15. The unsigned comparison then rejects both sides of the 5 by 5
        // plot at once.
        int cellX = x & ~31, cellZ = z & ~31, inX = x - cellX - 12, inZ = z - cellZ - 12;
        if ((uint)inX > 4 || (uint)inZ > 4 || Hash(cellX, cellZ, 9) % 3 != 0)
            return default;
        // All columns use the height at the plot's center, which keeps floor and battlements level
        // on a slope.
        int ground = TopOf(cellX + 14, cellZ + 14);
        if (ground < 10 || y > ground + 5)
            return default;
        bool wall = inX is 0 or 4 || inZ is 0 or 4;
        if (y == ground + 5)
            return wall && (inX + inZ & 1) == 0 ? new(Brick) : default;
        return wall && !(inX == 2 && y is > 0 && y < ground + 3) ? new(Brick) : y == ground + 4 ? new(Wood) : default;
    }

    /// <summary>
    /// Both noises must be near their middle, and y shifts the sample points so that the hollows
    /// change with height.
    /// </summary>
    bool IsCave(int x, int y, int z) =>
        MathF.Abs(Noise(x / 17f + y / 11f, z / 17f, 6) - 0.5f) < 0.07f && MathF.Abs(Noise(x / 15f, z / 15f - y / 9f, 7) - 0.5f) < 0.16f;

    /// <summary>Smooth values from 0 to 1.</summary>
    float Noise(float x, float z, int layer)
    {
        // Floor, unlike a plain cast, keeps the fraction between 0 and 1 for negative coordinates.
        int cellX = (int)MathF.Floor(x), cellZ = (int)MathF.Floor(z);
        float u = Smooth(x - cellX), v = Smooth(z - cellZ);
        float near = float.Lerp(Value(cellX, cellZ), Value(cellX + 1, cellZ), u);
        float far = float.Lerp(Value(cellX, cellZ + 1), Value(cellX + 1, cellZ + 1), u);
        return float.Lerp(near, far, v);

        float Value(int a, int b) => (Hash(a, b, layer) & 0xffff) / 65535f;

        static float Smooth(float t) => t * t * (3 - 2 * t);
    }

    uint Hash(int x, int z, int layer)
    {
        // Overflow is meant to wrap. Layers must stay below 31, or one seed's layer would equal
        // another's: layer 31 of seed 1 is layer 0 of seed 2.
        uint hash = (uint)(x * 374761393 + z * 668265263 + (layer + seed * 31) * 974711);
        hash = (hash ^ hash >> 13) * 1274126177;
        return hash ^ hash >> 16;
    }
}
