using System.Buffers.Binary;

namespace Pavuro.Model;

/// <summary>
/// Reads the cube rows of a prototype without allocations: <c>foreach (var row in new CubeRowReader(data))</c>. Throws an
/// <see cref="EndOfStreamException"/> if the data is incomplete.
/// </summary>
public ref struct CubeRowReader
{
    /// <summary>A position and the smallest record.</summary>
    const int MinRowSize = 8;

    readonly int length;
    ReadOnlySpan<byte> rest;
    int remainingRows;

    public CubeRowReader(ReadOnlySpan<byte> data)
    {
        if (data.Length < 4)
            throw EndOfStream();
        Count = remainingRows = BinaryPrimitives.ReadInt32BigEndian(data);
        length = data.Length;
        rest = data[4..];
        if (Count < 0 || Count > rest.Length / MinRowSize)
            throw EndOfStream();
    }

    /// <summary>Continues at the position of another reader of the same data.</summary>
    public CubeRowReader(ReadOnlySpan<byte> data, Place place) : this(data)
    {
        rest = data[place.Start..];
        remainingRows = place.Left;
    }

    /// <summary>The current position.</summary>
    public readonly Place Next => new(length - rest.Length, remainingRows);

    /// <summary>The number of rows.</summary>
    public int Count { get; }

    public CubeRow Current { get; private set; }

    public readonly CubeRowReader GetEnumerator() => this;

    public bool MoveNext()
    {
        if (remainingRows == 0)
            return false;
        remainingRows--;

        var row = rest;
        if (row.Length < MinRowSize)
            throw EndOfStream();
        byte flags = row[6];
        int size = 6 + CubeDataPacker.GetDataLength(flags);
        if (row.Length < size)
            throw EndOfStream();
        rest = row[size..];

        var start = new IntVector(
            BinaryPrimitives.ReadInt16BigEndian(row), BinaryPrimitives.ReadInt16BigEndian(row[2..]),
            BinaryPrimitives.ReadInt16BigEndian(row[4..]));
        // A record with count 0 still contains its own cell.
        Current = new(start, Math.Max(1, CubeDataPacker.GetCubesInRow(flags)), CubeDataPacker.ReadCube(flags, row[7..size]));
        return true;
    }

    /// <param name="Left">The number of remaining rows.</param>
    public readonly record struct Place(int Start, int Left);

    static EndOfStreamException EndOfStream() => new("The end of the stream is reached.");
}

/// <summary>Adjacent equal cubes along x.</summary>
public readonly record struct CubeRow(IntVector Start, int Length, CubeCell Cube);
