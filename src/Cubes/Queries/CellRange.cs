namespace Pavuro.Cubes;

/// <summary>A box of cells within a chunk, including both ends.</summary>
readonly struct CellRange
{
    const int Size = CellGrid.Size, MaxIndex = Size - 1;

    readonly int lowY, lowZ, highY, highZ;
    readonly uint columns;

    CellRange(Vector3 low, Vector3 high)
    {
        int lowX = (int)low.X, highX = (int)high.X;
        columns = uint.MaxValue >> (MaxIndex - highX + lowX) << lowX;
        (lowY, lowZ, highY, highZ) = ((int)low.Y, (int)low.Z, (int)high.Y, (int)high.Z);
    }

    public static CellRange Empty { get; } = new(Vector3.Zero, new(0, -1, -1));

    /// <summary>Finds the cells that a box touches. Returns false if it is outside the chunk.</summary>
    public static bool TryFind(Vector3 low, Vector3 high, out CellRange range)
    {
        low += new Vector3(0.5f);
        high += new Vector3(0.5f);
        range = default;
        if (!(high.X >= 0 && high.Y >= 0 && high.Z >= 0 && low.X < Size && low.Y < Size && low.Z < Size))
            return false;
        range = new(Vector3.Max(low, Vector3.Zero), Vector3.Min(high, new(MaxIndex)));
        return true;
    }

    /// <summary>The cubes in the range. Surface only skips cubes that are enclosed by six full ones and so can't be touched.</summary>
    public Enumerator CubesOf(CellGrid cells, bool surfaceOnly) => new(cells, this, surfaceOnly);

    public ref struct Enumerator(CellGrid cells, CellRange range, bool surfaceOnly)
    {
        readonly ReadOnlySpan<uint> solid = cells.Solid, full = cells.Full;
        uint bits;
        int y = range.lowY, z = range.lowZ - 1;

        public readonly (int X, int Y, int Z) Current => (BitOperations.TrailingZeroCount(bits), y, z);

        public readonly Enumerator GetEnumerator() => this;

        public bool MoveNext()
        {
            bits &= bits - 1;
            while (bits == 0)
            {
                if (++z > range.highZ)
                {
                    z = range.lowZ;
                    if (++y > range.highY)
                        return false;
                }
                int row = CellGrid.RowOf(y, z);
                bits = solid[row] & range.columns;
                if (surfaceOnly && bits != 0 && (uint)(y - 1) < MaxIndex - 1 && (uint)(z - 1) < MaxIndex - 1)
                {
                    uint own = full[row];
                    bits &= ~(own & own << 1 & own >> 1 & full[row - 1] & full[row + 1] & full[row - Size] & full[row + Size]);
                }
            }
            return true;
        }
    }
}
