using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Cubes;

/// <summary>
/// Finds the visible faces of a chunk's cubes and writes four packed vertices for each, including ambient occlusion. Adjacent faces of full
/// cubes that look the same are merged. Where possible, processes whole rows of 32 cells. The buffers are reused for each chunk.
/// </summary>
public sealed class ChunkMesher
{
    /// <summary>More than most chunks have.</summary>
    const int InitialFaces = 8192;

    /// <summary>Distance between layers of rows. Includes an empty row at both ends, so that each row has neighbors.</summary>
    const int Stride = CellGrid.Size + 2;

    const int AxisX = 0, AxisY = 1, AxisZ = 2;

    /// <summary>The directions in which a face's light is constant.</summary>
    [Flags]
    enum ConstantLightAxes : byte
    {
        Along = 1,
        Aside = 2,
    }

    /// <summary>Merged adjacent faces. Row is the last row, with the face's index in the upper bits.</summary>
    record struct Strip(int Row, int Length, ulong Appearance, int Quad);

    /// <summary>How the rows are arranged in which a face is searched.</summary>
    readonly record struct FaceRows(bool AlongZ, int Across, int Beside);

    static readonly FaceRows[] faceRows =
    [
        new(false, Stride, 1), new(false, -Stride, 1),
        new(false, -1, Stride), new(false, 1, Stride),
        new(true, -1, Stride), new(true, 1, Stride),
    ];

    /// <summary>Corner bytes as steps along the three axes, one byte each.</summary>
    static readonly uint[] steps =
        [.. Enumerable.Range(0, 256).Select(corner => (uint)(corner / 25 | corner / 5 % 5 << 8 | corner % 5 << 16))];

    static readonly ushort up = CubeVertex.PackNormal(Vector3.UnitY);
    static readonly ushort[][] lights = [.. Enumerable.Range(0, 6).Select(LightsOf)];
    static readonly ConstantLightAxes[][] evenness = [.. Enumerable.Range(0, 6).Select(EvennessOf)];
    static readonly Vector256<ulong>[] fullFaces = [.. Enumerable.Range(0, 6).Select(FullFace)];

    /// <summary>The change of a full face's vertices when it grows by one cell along its rows or across them.</summary>
    static readonly Vector256<ulong>[] lengthStep = [.. Enumerable.Range(0, 6).Select(face => Growth(face, AlongAxis(face)))];
    static readonly Vector256<ulong>[] widthStep = [.. Enumerable.Range(0, 6).Select(face => Growth(face, AsideAxis(face)))];

    ulong[] vertices = GC.AllocateUninitializedArray<ulong>(InitialFaces * 4);

    // Rows along x in layers of y. Full cubes are also stored in rows along z: bit z of the row at (y, x).
    readonly uint[] solid = new uint[Stride * Stride], full = new uint[Stride * Stride], fullAlongZ = new uint[Stride * Stride];

    // For each face, the full cubes that are covered by a neighbor with moved corners.
    readonly uint[][] covered = [.. Enumerable.Range(0, 6).Select(_ => new uint[Stride * Stride])];

    /// <summary>The last strips by their first cell. The next row can extend them.</summary>
    readonly Strip[] strips = new Strip[CellGrid.Size * CellGrid.Size];

    CellGrid grid = null!;
    int faceCount, quadCount;
    bool anyCovered;
    uint seenX, seenY, seenZ;

    /// <summary>The result for the last chunk: four <see cref="CubeVertex"/> values per quad.</summary>
    public ReadOnlySpan<ulong> Vertices => vertices.AsSpan(0, quadCount * 4);

    /// <summary>The number of visible cube faces.</summary>
    public int FaceCount => faceCount;

    /// <summary>The number of quads, after merging faces.</summary>
    public int QuadCount => quadCount;

    /// <summary>The bounding box of all cells with a visible face, in cells of the chunk.</summary>
    public Bounds Bounds => seenX == 0 ? default : Bounds.FromMinMax(
        new Vector3(BitOperations.TrailingZeroCount(seenX), BitOperations.TrailingZeroCount(seenY), BitOperations.TrailingZeroCount(seenZ)),
        new Vector3(32 - BitOperations.LeadingZeroCount(seenX), 32 - BitOperations.LeadingZeroCount(seenY),
            32 - BitOperations.LeadingZeroCount(seenZ)));

    public void Build(CellGrid chunk)
    {
        grid = chunk;
        faceCount = quadCount = 0;
        seenX = seenY = seenZ = 0;
        Array.Clear(strips);
        if (anyCovered)
            foreach (uint[] rows in covered)
                Array.Clear(rows);
        anyCovered = false;

        bool anyShaped = false;
        for (int y = 0; y < CellGrid.Size; y++)
        {
            var solidRows = grid.Solid.Slice(y * CellGrid.Size, CellGrid.Size);
            var fullRows = grid.Full.Slice(y * CellGrid.Size, CellGrid.Size);
            int layer = (y + 1) * Stride + 1;
            solidRows.CopyTo(solid.AsSpan(layer));
            fullRows.CopyTo(full.AsSpan(layer));
            Transpose(fullRows, fullAlongZ.AsSpan(layer, CellGrid.Size));
            anyShaped |= !solidRows.SequenceEqual(fullRows);
        }
        if (anyShaped)
            AddShaped();
        for (int face = 0; face < 4; face++)
            AddFull(face, full);
        AddFull(4, fullAlongZ);
        AddFull(5, fullAlongZ);
    }

    /// <summary>
    /// Moves the quads of broken and animated or glowing faces to the end, because they use a separate part of the shader. Returns the
    /// number of other quads.
    /// </summary>
    public int PutRareLast()
    {
        int plain = 0;
        for (int quad = 0; quad < quadCount; quad++)
        {
            if (CubeVertex.IsRare(vertices[quad * 4]))
                continue;
            for (int i = 0; i < 4 && plain < quad; i++)
                (vertices[plain * 4 + i], vertices[quad * 4 + i]) = (vertices[quad * 4 + i], vertices[plain * 4 + i]);
            plain++;
        }
        return plain;
    }

    /// <summary>Adds the faces of full cubes, row by row.</summary>
    void AddFull(int face, uint[] rows)
    {
        var (alongZ, across, beside) = faceRows[face];
        uint[] hidden = covered[face];
        ushort[] light = lights[face];
        var even = evenness[face];
        for (int y = 0; y < CellGrid.Size; y++)
        {
            for (int second = 0; second < CellGrid.Size; second++)
            {
                int row = (y + 1) * Stride + second + 1;
                uint visible = rows[row] & ~rows[row + across] & ~hidden[row];
                if (visible == 0)
                    continue;
                AddToBounds(alongZ, visible, y, second);
                faceCount += BitOperations.PopCount(visible);
                ulong before = (ulong)rows[row + across - beside] << 1, at = (ulong)rows[row + across] << 1,
                    after = (ulong)rows[row + across + beside] << 1;
                int start = 0, length = 0;
                ulong appearance = 0;
                ConstantLightAxes appearanceEven = 0;
                do
                {
                    int i = BitOperations.TrailingZeroCount(visible);
                    visible &= visible - 1;
                    int around = (int)(before >> i & 7 | (at >> i & 7) << 3 | (after >> i & 7) << 6);
                    var (x, z) = alongZ ? (second, i) : (i, second);
                    ulong next = AppearanceOf(grid.MaterialOf(x, y, z, (Face)face, out bool isBroken, out bool isPiece), isBroken, isPiece)
                        | (ulong)light[around] << 32;
                    if (next == appearance && i == start + length && (appearanceEven & ConstantLightAxes.Along) != 0)
                    {
                        length++;
                        continue;
                    }
                    if (length > 0)
                        AddStrip(face, row, y, second, start, length, appearance, appearanceEven);
                    // Fragments from explosions are distorted individually by the shader, so they can't be merged.
                    (start, length, appearance, appearanceEven) = (i, 1, next, isPiece ? 0 : even[around]);
                }
                while (visible != 0);
                AddStrip(face, row, y, second, start, length, appearance, appearanceEven);
            }
        }
    }

    /// <summary>Extends the strip of the previous row if it has the same length and appearance.</summary>
    void AddStrip(int face, int row, int y, int second, int start, int length, ulong appearance, ConstantLightAxes even)
    {
        var (alongZ, _, beside) = faceRows[face];
        ref var strip = ref strips[(beside == 1 ? 0 : second * CellGrid.Size) + start];
        ref ulong output = ref MemoryMarshal.GetArrayDataReference(MakeRoom());
        if (strip.Row == (face << 16 | row - beside) && strip.Length == length && strip.Appearance == appearance
            && (even & ConstantLightAxes.Aside) != 0)
        {
            strip.Row = face << 16 | row;
            nuint at = (nuint)(strip.Quad * 4);
            (Vector256.LoadUnsafe(ref output, at) + widthStep[face]).StoreUnsafe(ref output, at);
            return;
        }
        strip = new(face << 16 | row, length, appearance, quadCount);
        var (x, z) = alongZ ? (second, start) : (start, second);
        ulong shared = (ulong)(uint)(x << 2 | y << 10 | z << 18) | appearance;
        (fullFaces[face] + Vector256.Create(shared) + lengthStep[face] * (ulong)(length - 1))
            .StoreUnsafe(ref output, (nuint)(quadCount++ * 4));
    }

    /// <summary>Adds all faces of cubes with moved corners, and finds the faces of full cubes that they cover.</summary>
    void AddShaped()
    {
        for (int y = 0; y < CellGrid.Size; y++)
        {
            for (int z = 0; z < CellGrid.Size; z++)
            {
                int row = (y + 1) * Stride + z + 1;
                for (uint shaped = solid[row] & ~full[row]; shaped != 0; shaped &= shaped - 1)
                    AddShaped(BitOperations.TrailingZeroCount(shaped), y, z, row);
            }
        }
    }

    void AddShaped(int x, int y, int z, int row)
    {
        var cube = grid[x, y, z];
        int before = quadCount;
        for (int face = 0; face < 6; face++)
        {
            var (alongZ, across, beside) = faceRows[face];
            var (ownRow, i, rows) = alongZ ? ((y + 1) * Stride + x + 1, z, fullAlongZ) : (row, x, full);
            if (IsCovered(cube, x, y, z, face, ownRow, i, rows))
                continue;

            uint outline = FaceShape.Outline(cube.Corners, face);
            ulong shared = (ulong)(uint)(x << 2 | y << 10 | z << 18)
                | AppearanceOf(cube[(Face)face], ((int)cube.BrokenSides >> face & 1) != 0, cube.BrokenSides != 0)
                | (ulong)LightOf(outline, face, Around(rows, ownRow + across, beside, i), Around(rows, ownRow, beside, i)) << 32
                | SideOf(face, NormalOf(outline, face));
            // Drawn as 0 3 2 and 2 1 0.
            MakeRoom();
            int at = quadCount++ * 4;
            vertices[at] = shared + steps[(byte)outline];
            vertices[at + 1] = shared + steps[outline >> 24];
            vertices[at + 2] = shared + steps[(byte)(outline >> 16)];
            vertices[at + 3] = shared + steps[(byte)(outline >> 8)];
        }
        faceCount += quadCount - before;
        if (quadCount > before)
            AddToBounds(false, 1u << x, y, z);
    }

    /// <summary>Makes room for one more face.</summary>
    ulong[] MakeRoom()
    {
        if (vertices.Length == quadCount * 4)
            Array.Resize(ref vertices, vertices.Length * 2);
        return vertices;
    }

    bool IsCovered(CubeCell cube, int x, int y, int z, int face, int ownRow, int i, uint[] rows)
    {
        if (!grid.IsHidden(x, y, z, (Face)face))
            return false;
        int acrossRow = ownRow + faceRows[face].Across;
        if ((rows[acrossRow] >> i & 1) != 0)
        {
            covered[face ^ 1][acrossRow] |= 1u << i;
            anyCovered = true;
        }
        return true;
    }

    void AddToBounds(bool alongZ, uint bits, int y, int second)
    {
        seenY |= 1u << y;
        seenX |= alongZ ? 1u << second : bits;
        seenZ |= alongZ ? bits : 1u << second;
    }

    /// <summary>The nine cells around a cell in one layer: one bit for each full cube, which blocks light.</summary>
    static int Around(uint[] rows, int row, int beside, int i) =>
        (int)((ulong)rows[row - beside] << 1 >> i & 7 | ((ulong)rows[row] << 1 >> i & 7) << 3
            | ((ulong)rows[row + beside] << 1 >> i & 7) << 6);

    /// <summary>Corners on the cell's border are lit from the layer outside the face, inner corners from the cube's own layer.</summary>
    static int LightOf(uint outline, int face, int outside, int inside)
    {
        int own = 0;
        own |= ((int)FaceShape.Touching[(byte)outline] >> face & 1) == 0 ? 7 : 0;
        own |= ((int)FaceShape.Touching[outline >> 24] >> face & 1) == 0 ? 7 << 3 : 0;
        own |= ((int)FaceShape.Touching[(byte)(outline >> 16)] >> face & 1) == 0 ? 7 << 6 : 0;
        own |= ((int)FaceShape.Touching[(byte)(outline >> 8)] >> face & 1) == 0 ? 7 << 9 : 0;
        return lights[face][outside] & ~own | lights[face][inside] & own;
    }

    static ulong AppearanceOf(byte material, bool isBroken, bool isPiece) => (ulong)TextureAtlas.TileOf(material) << 24
        | (isBroken ? CubeVertex.BrokenFace : 0) | (isPiece ? CubeVertex.BrokenCube : 0);

    static ulong SideOf(int face, ushort normal) =>
        (ulong)face << 44 | (ulong)normal << 48 | (face == 0 && normal == up ? CubeVertex.LevelTop : 0);

    static ushort NormalOf(uint outline, int face)
    {
        var first = PointOf(outline >> 16) - PointOf(outline);
        var second = PointOf(outline >> 24) - PointOf(outline >> 8);
        var normal = Vector3.Cross(second, first);
        return CubeVertex.PackNormal(normal == Vector3.Zero ? Cube.GetFaceAxis((Face)face) : normal);
    }

    static Vector3 PointOf(uint corner)
    {
        uint step = steps[(byte)corner];
        return new(step & 7, step >> 8 & 7, step >> 16);
    }

    /// <summary>
    /// For each pattern of full cubes among nine cells: the light of the face's four vertices in drawing order, three bits each, from 0
    /// (all four cells at the vertex are full) to 4.
    /// </summary>
    static ushort[] LightsOf(int face)
    {
        var table = new ushort[512];
        for (int around = 0; around < table.Length; around++)
        {
            for (int vertex = 0; vertex < 4; vertex++)
            {
                int along = IsAtUpperEnd(face, vertex, AlongAxis(face)) ? 2 : 0;
                int aside = IsAtUpperEnd(face, vertex, AsideAxis(face)) ? 2 : 0;
                int taken = (around >> 4 & 1) + (around >> 3 + along & 1) + (around >> 3 * aside + 1 & 1)
                    + (around >> 3 * aside + along & 1);
                table[around] |= (ushort)(4 - taken << 3 * vertex);
            }
        }
        return table;
    }

    static ConstantLightAxes[] EvennessOf(int face)
    {
        return [.. lights[face].Select(light =>
            IsEven(light, AlongAxis(face), ConstantLightAxes.Along) | IsEven(light, AsideAxis(face), ConstantLightAxes.Aside))];

        ConstantLightAxes IsEven(int light, int axis, ConstantLightAxes evenness)
        {
            for (int vertex = 0; vertex < 4; vertex++)
            {
                // One of the two adjacent vertices is in the direction of the axis.
                int partner = IsAtUpperEnd(face, vertex, axis) != IsAtUpperEnd(face, vertex + 1, axis) ? vertex + 1 & 3 : vertex + 3 & 3;
                if ((light >> 3 * vertex & 7) != (light >> 3 * partner & 7))
                    return 0;
            }
            return evenness;
        }
    }

    static int AlongAxis(int face) => faceRows[face].AlongZ ? AxisZ : AxisX;

    static int AsideAxis(int face) => faceRows[face].Beside == 1 ? AxisZ : AxisY;

    /// <summary>Whether a vertex of a full face, in drawing order, is at the upper end of the cell.</summary>
    static bool IsAtUpperEnd(int face, int vertex, int axis) =>
        CubeDataPacker.ByteToVector3(CubeDataPacker.IdentityByteCorners[(int)FaceShape.Corners[face][-vertex & 3]])[axis] > 0;

    static Vector256<ulong> Growth(int face, int axis)
    {
        Span<ulong> quad = stackalloc ulong[4];
        for (int vertex = 0; vertex < 4; vertex++)
            quad[vertex] = IsAtUpperEnd(face, vertex, axis) ? 4UL << 8 * axis : 0;
        return Vector256.Create<ulong>(quad);
    }

    static Vector256<ulong> FullFace(int face)
    {
        Span<ulong> quad = stackalloc ulong[4];
        for (int vertex = 0; vertex < 4; vertex++)
        {
            byte corner = CubeDataPacker.IdentityByteCorners[(int)FaceShape.Corners[face][-vertex & 3]];
            quad[vertex] = steps[corner] | SideOf(face, CubeVertex.PackNormal(Cube.GetFaceAxis((Face)face)));
        }
        return Vector256.Create<ulong>(quad);
    }

    /// <summary>Transposes rows along x into rows along z: bit x of word z becomes bit z of word x.</summary>
    static void Transpose(ReadOnlySpan<uint> rows, Span<uint> turned)
    {
        if (!rows.ContainsAnyExcept(0u))
        {
            turned.Clear();
            return;
        }
        rows.CopyTo(turned);
        uint mask = 0x0000FFFF;
        for (int distance = 16; distance > 0; distance >>= 1, mask ^= mask << distance)
        {
            for (int i = 0; i < 32; i = (i + distance + 1) & ~distance)
            {
                uint change = (turned[i] >> distance ^ turned[i + distance]) & mask;
                turned[i + distance] ^= change;
                turned[i] ^= change << distance;
            }
        }
    }
}
