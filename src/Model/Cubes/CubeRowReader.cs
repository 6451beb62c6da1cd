using System.Buffers.Binary;

namespace Pavuro.Model;

/// <summary>
/// Walks over the cube rows of a prototype without allocating: <c>foreach (var row in new CubeRowReader(data))</c>. Data
/// that ends early ends the walk with an <see cref="EndOfStreamException"/>.
/// </summary>
public ref struct CubeRowReader
{
    // A position and the shortest record.
    const int ShortestRow = 8;

    readonly int length;
    ReadOnlySpan<byte> rest;
    int left;

    public CubeRowReader(ReadOnlySpan<byte> data)
    {
        if (data.Length < 4)
            throw Short();
        Count = left = BinaryPrimitives.ReadInt32BigEndian(data);
        length = data.Length;
        rest = data[4..];
        if (Count < 0 || Count > rest.Length / ShortestRow)
            throw Short();
    }

    /// <summary>Goes on where another walk over the same data has come to.</summary>
    public CubeRowReader(ReadOnlySpan<byte> data, Place place) : this(data)
    {
        rest = data[place.Start..];
        left = place.Left;
    }

    /// <summary>How far it has come.</summary>
    public readonly Place Next => new(length - rest.Length, left);

    /// <summary>The number of rows.</summary>
    public int Count { get; }

    public CubeRow Current { get; private set; }

    public readonly CubeRowReader GetEnumerator() => this;

    public bool MoveNext()
    {
        if (left == 0)
            return false;
        left--;

        var row = rest;
        if (row.Length < ShortestRow)
            throw Short();
        byte flags = row[6];
        int size = 6 + CubeDataPacker.GetDataLength(flags);
        if (row.Length < size)
            throw Short();
        rest = row[size..];

        var start = new IntVector(
            BinaryPrimitives.ReadInt16BigEndian(row), BinaryPrimitives.ReadInt16BigEndian(row[2..]),
            BinaryPrimitives.ReadInt16BigEndian(row[4..]));
        // A record that counts no cubes still stands for its own cell.
        Current = new(start, Math.Max(1, CubeDataPacker.GetCubesInRow(flags)), CubeDataPacker.ReadCube(flags, row[7..size]));
        return true;
    }

    /// <param name="Left">The number of rows that are still to come.</param>
    public readonly record struct Place(int Start, int Left);

    static EndOfStreamException Short() => new("The end of the stream is reached.");
}

/// <summary>Equal cubes side by side along x.</summary>
public readonly record struct CubeRow(IntVector Start, int Length, CubeCell Cube);
