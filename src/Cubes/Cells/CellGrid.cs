using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Pavuro.Cubes;

/// <summary>
/// The cubes of one chunk. Bit rows, 32 cells along x per word, store which cells have a cube and which cubes are full boxes; meshing and
/// ray casts work on these. Materials and shapes are only stored for occupied cells, in row order: two bytes each, and another sixteen for
/// cubes with moved corners or several materials. Coordinates start at 0 within the chunk.
/// </summary>
public sealed class CellGrid
{
    /// <summary>Cells along each axis.</summary>
    public const int Size = 32;

    public const FaceFlags AllSides = (FaceFlags)63;

    /// <summary>
    /// Values below the first are the material of a full cube, and those below the second the material of a full cube with all sides
    /// broken. All others, minus the second number, are indexes in <see cref="special"/>.
    /// </summary>
    const int FirstBroken = 256, FirstSpecial = 512;

    Rows<uint> solid, full;
    Rows<ushort> rowStarts;
    ushort[] cells = [];
    CubeCell[] special = [];
    int specialCount;
    Stack<ushort>? vacantSpecials;

    public int Count { get; private set; }

    /// <summary>Cells with a cube: bit x of the word at <see cref="RowOf"/> (y, z).</summary>
    public ReadOnlySpan<uint> Solid => solid;

    /// <summary>Cells with a cube that has no moved corners.</summary>
    public ReadOnlySpan<uint> Full => full;

    public static int RowOf(int y, int z) => y * Size + z;

    public bool IsSolid(int x, int y, int z) => (solid[RowOf(y, z)] >> x & 1) != 0;

    public bool IsFull(int x, int y, int z) => (full[RowOf(y, z)] >> x & 1) != 0;

    /// <summary>The cube in a cell, or an empty one.</summary>
    public CubeCell this[int x, int y, int z] => IsSolid(x, y, z) ? CubeOf(cells[IndexOf(RowOf(y, z), x)]) : default;

    /// <summary>Returns the material of one face of an existing cube, whether that face is broken, and whether any face is.</summary>
    public byte MaterialOf(int x, int y, int z, Face face, out bool isBroken, out bool isPiece)
    {
        int value = cells[IndexOf(RowOf(y, z), x)];
        isBroken = isPiece = value >= FirstBroken;
        if (value < FirstSpecial)
            return (byte)value;
        ref readonly var cube = ref special[value - FirstSpecial];
        isPiece = cube.BrokenSides != 0;
        isBroken = ((int)cube.BrokenSides >> (int)face & 1) != 0;
        return cube[face];
    }

    /// <summary>Sets or replaces the cube in a cell.</summary>
    public void Set(int x, int y, int z, CubeCell cube) => SetRow(x, y, z, 1, cube);

    /// <summary>Sets equal cubes in adjacent cells along x.</summary>
    public void SetRow(int x, int y, int z, int length, CubeCell cube)
    {
        int row = RowOf(y, z);
        uint bits = uint.MaxValue >> (Size - length) << x;
        if ((solid[row] & bits) == 0)
        {
            Insert(row, x, length);
            solid[row] |= bits;
        }
        else
        {
            for (int i = x; i < x + length; i++)
            {
                uint bit = 1u << i;
                if ((solid[row] & bit) != 0)
                    Release(cells[IndexOf(row, i)]);
                else
                    Insert(row, i, 1);
                solid[row] |= bit;
            }
        }
        full[row] = cube.IsFull ? full[row] | bits : full[row] & ~bits;

        var values = cells.AsSpan(IndexOf(row, x), length);
        if (cube.IsFull && cube.HasOneMaterial && cube.BrokenSides is 0 or AllSides)
            values.Fill((ushort)(cube[Face.Top] + (cube.BrokenSides == 0 ? 0 : FirstBroken)));
        else
            foreach (ref ushort value in values)
                value = Claim(cube);
    }

    /// <summary>Returns false if the cell is already empty.</summary>
    public bool Remove(int x, int y, int z)
    {
        if (!IsSolid(x, y, z))
            return false;
        int row = RowOf(y, z), index = IndexOf(row, x);
        Release(cells[index]);
        cells.AsSpan(index + 1, Count - index - 1).CopyTo(cells.AsSpan(index));
        solid[row] &= ~(1u << x);
        full[row] &= ~(1u << x);
        ShiftRows(row, -1);
        return true;
    }

    /// <summary>The faces that are covered by adjacent cubes in this chunk, and so never visible.</summary>
    public FaceFlags HiddenSides(int x, int y, int z)
    {
        if (!IsSolid(x, y, z))
            return 0;
        FaceFlags hidden = 0;
        for (var face = Face.Top; face <= Face.Right; face++)
            if (IsHidden(x, y, z, face))
                hidden |= (FaceFlags)(1 << (int)face);
        return hidden;
    }

    /// <summary>Whether the adjacent cube covers this face.</summary>
    public bool IsHidden(int x, int y, int z, Face face)
    {
        var (otherX, otherY, otherZ) = (x, y, z);
        switch (face)
        {
            case Face.Top: otherY++; break;
            case Face.Bottom: otherY--; break;
            case Face.Front: otherZ--; break;
            case Face.Back: otherZ++; break;
            case Face.Left: otherX--; break;
            case Face.Right: otherX++; break;
        }
        if ((uint)(otherX | otherY | otherZ) >= Size || !IsSolid(otherX, otherY, otherZ))
            return false;
        if (IsFull(x, y, z) && IsFull(otherX, otherY, otherZ))
            return true;
        return FaceShape.Cover(this[x, y, z].Corners, this[otherX, otherY, otherZ].Corners, face);
    }

    /// <summary>The cells with a cube, for <c>foreach (var (x, y, z) in grid)</c>.</summary>
    public IEnumerator<(int X, int Y, int Z)> GetEnumerator()
    {
        for (int row = 0; row < Size * Size; row++)
            for (uint bits = solid[row]; bits != 0; bits &= bits - 1)
                yield return (BitOperations.TrailingZeroCount(bits), row / Size, row % Size);
    }

    public CellGrid Copy()
    {
        var copy = new CellGrid
        {
            Count = Count, solid = solid, full = full, rowStarts = rowStarts,
            cells = cells[..Count], special = special[..specialCount], specialCount = specialCount,
        };
        copy.vacantSpecials = vacantSpecials is null ? null : new(vacantSpecials.Reverse());
        return copy;
    }

    CubeCell CubeOf(ushort value) => value < FirstBroken ? new((byte)value)
        : value < FirstSpecial ? new CubeCell((byte)value).Broken(AllSides)
        : special[value - FirstSpecial];

    int IndexOf(int row, int x) => rowStarts[row] + BitOperations.PopCount(solid[row] & (1u << x) - 1);

    void Insert(int row, int x, int count)
    {
        if (cells.Length < Count + count)
            Array.Resize(ref cells, Math.Max(Count + count, Math.Min(Count + Count / 2, Size * Size * Size)));
        int index = IndexOf(row, x);
        cells.AsSpan(index, Count - index).CopyTo(cells.AsSpan(index + count));
        ShiftRows(row, count);
    }

    void ShiftRows(int row, int count)
    {
        Count += count;
        var later = rowStarts[(row + 1)..];
        var vectors = MemoryMarshal.Cast<ushort, Vector<ushort>>(later);
        var change = new Vector<ushort>((ushort)count);
        for (int i = 0; i < vectors.Length; i++)
            vectors[i] += change;
        for (int i = vectors.Length * Vector<ushort>.Count; i < later.Length; i++)
            later[i] += (ushort)count;
    }

    ushort Claim(CubeCell cube)
    {
        if (vacantSpecials is null || !vacantSpecials.TryPop(out ushort value))
        {
            if (specialCount == special.Length)
                Array.Resize(ref special, Math.Max(8, specialCount + specialCount / 2));
            value = (ushort)(FirstSpecial + specialCount++);
        }
        special[value - FirstSpecial] = cube;
        return value;
    }

    void Release(ushort value)
    {
        if (value >= FirstSpecial)
            (vacantSpecials ??= new()).Push(value);
    }

    /// <summary>One value per row, stored inline, which saves ray casts an indirection.</summary>
    [InlineArray(Size * Size)]
    struct Rows<T>
    {
        T first;
    }
}
