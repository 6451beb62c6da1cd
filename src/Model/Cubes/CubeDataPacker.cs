using System.Buffers.Binary;
using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// Encodes cubes, and maintains the rows in a cube dictionary. A record is a flag byte, the eight corner bytes unless the cube is
/// undeformed, and one or six material bytes.
/// </summary>
/// <remarks>
/// In a cube dictionary, each occupied cell has its own record. A record with count n starts a row of n cells along x. The other cells of
/// the row have equal records with count 0.
/// </remarks>
public static class CubeDataPacker
{
    /// <summary>The maximum length of a row: six bits of the flag byte contain it.</summary>
    public const int RowMaxLength = 63;

    const int CompressionBits = 3;
    const int MaxRecordSize = 15;

    static readonly byte[] identityByteCorners = [20, 120, 124, 24, 4, 104, 100, 0];

    public static ReadOnlySpan<byte> IdentityByteCorners => identityByteCorners;

    /// <summary>The corner byte of a point on the corner grid. Throws for other points instead of rounding.</summary>
    public static byte Vector3ToByte(Vector3 point) => CornerGrid.IndexOf(point);

    public static Vector3 ByteToVector3(byte corner) => CornerGrid.Points[corner];

    public static byte[] CornersToByteArray(ReadOnlySpan<Vector3> corners)
    {
        var bytes = new byte[8];
        for (int i = 0; i < bytes.Length; i++)
            bytes[i] = CornerGrid.IndexOf(corners[i]);
        return bytes;
    }

    public static Vector3[] ByteArrayToCorners(ReadOnlySpan<byte> bytes)
    {
        var corners = new Vector3[8];
        ByteArrayToCorners(bytes, corners);
        return corners;
    }

    public static void ByteArrayToCorners(ReadOnlySpan<byte> bytes, Span<Vector3> corners)
    {
        for (int i = 0; i < 8; i++)
            corners[i] = CornerGrid.Points[bytes[i]];
    }

    /// <summary>Adds flags for everything that this cube's record can omit.</summary>
    public static void GetCompressionFlags(ref byte flags, ReadOnlySpan<byte> corners, ReadOnlySpan<byte> materials)
    {
        if (corners.SequenceEqual(identityByteCorners))
            flags |= (byte)CubeCompression.IdentityCorners;
        if (!materials[..6].ContainsAnyExcept(materials[0]))
            flags |= (byte)CubeCompression.SingleMaterial;
    }

    /// <summary>Writes the record of a single cube.</summary>
    public static void WriteCompressedCubeData(BytePacker stream, ReadOnlySpan<byte> corners, ReadOnlySpan<byte> materials)
    {
        Span<byte> record = stackalloc byte[MaxRecordSize];
        stream.Write(record[..FillRecord(record, corners, materials)]);
    }

    /// <summary>Writes a single cube with its cell.</summary>
    public static void WriteCompressedCube(BytePacker stream, short x, short y, short z, ReadOnlySpan<byte> corners,
        ReadOnlySpan<byte> materials)
    {
        WritePosition(stream, new(x, y, z));
        WriteCompressedCubeData(stream, corners, materials);
    }

    /// <summary>The length of the record at the stream's position, which doesn't change.</summary>
    public static int GetDataLength(BytePacker stream)
    {
        byte flags = stream.ReadByte();
        stream.Position--;
        return GetDataLength(flags);
    }

    /// <summary>Reads the rest of a record after the flag byte.</summary>
    public static void ReadCompressedCube(byte flagByte, BytePacker stream, Span<byte> corners, Span<byte> materials) =>
        ReadCube(flagByte, stream.ReadSpan(GetDataLength(flagByte) - 1)).CopyTo(corners, materials);

    public static int GetCubesInRow(byte flagByte) => flagByte >> 2;

    public static byte SetCubesInRow(byte flagByte, int count) => (byte)(count << 2 | flagByte & CompressionBits);

    /// <summary>Whether two records contain the same cube, even with different row lengths.</summary>
    public static bool AreCubesEqual(byte[] a, byte[] b) => a.Length == b.Length && a.AsSpan(1).SequenceEqual(b.AsSpan(1));

    /// <summary>Finds the next start of a row to the left or right. Returns null if there is an empty cell before it.</summary>
    public static byte[]? GetCubeOriginal(IntVector position, bool left, Dictionary<IntVector, byte[]> cubes, out IntVector start)
    {
        start = position;
        do
        {
            start = CellAt(start, left ? -1 : 1);
            if (!cubes.TryGetValue(start, out var record))
                return null;
            if (GetCubesInRow(record[0]) > 0)
                return record;
        }
        while (start != position);
        return null;
    }

    /// <summary>Returns the record of the row that contains a cell, or null for an empty cell.</summary>
    public static byte[]? GetCubeByteData(IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        if (!cubes.TryGetValue(position, out var record))
            return null;
        return GetCubesInRow(record[0]) > 0 ? record : GetCubeOriginal(position, true, cubes, out _);
    }

    /// <summary>Adds or replaces the cube in a cell.</summary>
    public static void AddCube(IntVector position, byte[] record, Dictionary<IntVector, byte[]> cubes)
    {
        if (cubes.TryGetValue(position, out var old))
        {
            if (AreCubesEqual(old, record))
                return;
            int rest = GetCubesInRow(old[0]) - 1;
            if (rest > 0)
                SetCount(cubes[CellAt(position, 1)], rest);
        }

        // Copied, because the record contains the row's length, and the caller may add one record to many cells.
        record = record.AsSpan().ToArray();
        SetCount(record, 1);
        cubes[position] = record;

        if (GetCubeOriginal(position, true, cubes, out var start) is { } row && !AreCubesEqual(row, record)
            && SplitRow(row, start, position, cubes))
            return;
        CombineRows(position, cubes);
    }

    /// <inheritdoc cref="AddCube(IntVector, byte[], Dictionary{IntVector, byte[]})"/>
    public static void AddCube(IntVector position, CubeCell cube, Dictionary<IntVector, byte[]> cubes) =>
        AddCube(position, GetRecord(cube), cubes);

    public static void RemoveCube(IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        if (!cubes.Remove(position, out var old))
            return;
        int rest = GetCubesInRow(old[0]) - 1;
        if (rest > 0)
        {
            var next = CellAt(position, 1);
            SetCount(cubes[next], rest);
            CombineRows(next, cubes);
        }
        else if (GetCubeOriginal(position, true, cubes, out var start) is { } row)
        {
            SplitRow(row, start, position, cubes);
        }
    }

    /// <summary>Merges the row that starts in a cell with equal adjacent rows, up to the maximum length.</summary>
    public static void CombineRows(IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        var row = cubes[position];
        if (GetCubeOriginal(position, true, cubes, out _) is { } left && Join(left, row))
            row = left;
        if (GetCubeOriginal(position, false, cubes, out _) is { } right)
            Join(row, right);
    }

    /// <summary>Creates a cube dictionary from single cells.</summary>
    public static Dictionary<IntVector, byte[]> ToRows(IReadOnlyDictionary<IntVector, CubeCell> cells)
    {
        var cubes = new Dictionary<IntVector, byte[]>(cells.Count);
        foreach (var (position, cube) in cells)
            if (!cube.IsEmpty)
                AddCube(position, cube, cubes);
        return cubes;
    }

    /// <summary>Encodes a cube dictionary: the number of rows, then each row with its first cell.</summary>
    public static byte[] WriteRows(Dictionary<IntVector, byte[]> cubes)
    {
        var stream = new BytePacker();
        stream.Write(0);
        int rows = 0;
        foreach (var (position, record) in cubes)
        {
            if (GetCubesInRow(record[0]) == 0)
                continue;
            WritePosition(stream, position);
            stream.Write(record);
            rows++;
        }
        stream.Position = 0;
        stream.Write(rows);
        return stream.ToArray();
    }

    /// <summary>Writes one row in the format of <see cref="WriteRows"/>.</summary>
    public static void WriteRow(BytePacker stream, CubeRow row)
    {
        var cube = row.Cube;
        Span<byte> bytes = stackalloc byte[6 + MaxRecordSize + 2];
        BinaryPrimitives.WriteInt16BigEndian(bytes, row.Start.X);
        BinaryPrimitives.WriteInt16BigEndian(bytes[2..], row.Start.Y);
        BinaryPrimitives.WriteInt16BigEndian(bytes[4..], row.Start.Z);
        var flags = (cube.IsFull ? CubeCompression.IdentityCorners : 0) | (cube.HasOneMaterial ? CubeCompression.SingleMaterial : 0);
        bytes[6] = SetCubesInRow((byte)flags, row.Length);
        // The excess bytes are cut off below.
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[7..], cube.Corners);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[(cube.IsFull ? 7 : 15)..], cube.Materials);
        stream.Write(bytes[..(6 + GetDataLength((byte)flags))]);
    }

    /// <summary>Decodes the result of <see cref="WriteRows"/>.</summary>
    public static Dictionary<IntVector, byte[]> ReadRows(ReadOnlySpan<byte> data)
    {
        var cubes = new Dictionary<IntVector, byte[]>();
        bool overlap = false;
        foreach (var row in new CubeRowReader(data))
        {
            for (int i = 0; i < row.Length; i++)
            {
                var record = GetRecord(row.Cube);
                SetCount(record, i == 0 ? row.Length : 0);
                var cell = CellAt(row.Start, i);
                overlap |= !cubes.TryAdd(cell, record);
                cubes[cell] = record;
            }
        }
        return overlap ? RebuildRows(cubes) : cubes;
    }

    internal static int GetDataLength(byte flags) =>
        1 + ((flags & (byte)CubeCompression.IdentityCorners) != 0 ? 0 : 8) + ((flags & (byte)CubeCompression.SingleMaterial) != 0 ? 1 : 6);

    /// <summary>Decodes a record from its flags and the bytes after them.</summary>
    internal static CubeCell ReadCube(byte flags, ReadOnlySpan<byte> body)
    {
        ulong corners = CornerGrid.Identity;
        if ((flags & (byte)CubeCompression.IdentityCorners) == 0)
        {
            corners = BinaryPrimitives.ReadUInt64LittleEndian(body);
            body = body[8..];
        }
        return new(corners, (flags & (byte)CubeCompression.SingleMaterial) != 0 ? CubeCell.Spread(body[0]) : CubeCell.PackMaterials(body));
    }

    /// <summary>Creates a separate record for each cell, because it contains the row's length.</summary>
    static byte[] GetRecord(CubeCell cube)
    {
        Span<byte> corners = stackalloc byte[8], materials = stackalloc byte[6], record = stackalloc byte[MaxRecordSize];
        cube.CopyTo(corners, materials);
        return record[..FillRecord(record, corners, materials)].ToArray();
    }

    /// <summary>Writes the record of a single cube to the start of the span and returns its length.</summary>
    static int FillRecord(Span<byte> record, ReadOnlySpan<byte> corners, ReadOnlySpan<byte> materials)
    {
        byte flags = SetCubesInRow(0, 1);
        GetCompressionFlags(ref flags, corners, materials);
        record[0] = flags;
        int length = GetDataLength(flags);
        if ((flags & (byte)CubeCompression.IdentityCorners) == 0)
            corners.CopyTo(record[1..]);
        int materialCount = (flags & (byte)CubeCompression.SingleMaterial) != 0 ? 1 : 6;
        materials[..materialCount].CopyTo(record[(length - materialCount)..]);
        return length;
    }

    /// <summary>
    /// Removes a cell from the row that contains it. Returns false if it was the last cell of the row, or not part of it.
    /// </summary>
    static bool SplitRow(byte[] row, IntVector start, IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        int count = GetCubesInRow(row[0]), distance = (ushort)(position.X - start.X), rest = count - distance - 1;
        if (rest < 0)
            return false;
        SetCount(row, distance);
        CombineRows(start, cubes);
        if (rest == 0)
            return false;
        var next = CellAt(position, 1);
        SetCount(cubes[next], rest);
        CombineRows(next, cubes);
        return true;
    }

    static bool Join(byte[] row, byte[] next)
    {
        int sum = GetCubesInRow(row[0]) + GetCubesInRow(next[0]);
        if (sum > RowMaxLength || !AreCubesEqual(row, next))
            return false;
        SetCount(row, sum);
        SetCount(next, 0);
        return true;
    }

    /// <summary>Rebuilds all rows. Needed if rows from untrusted data overlap, because their lengths are wrong then.</summary>
    static Dictionary<IntVector, byte[]> RebuildRows(Dictionary<IntVector, byte[]> cells)
    {
        var cubes = new Dictionary<IntVector, byte[]>(cells.Count);
        foreach (var (position, record) in cells)
            AddCube(position, record, cubes);
        return cubes;
    }

    static void SetCount(byte[] record, int count) => record[0] = SetCubesInRow(record[0], count);

    static IntVector CellAt(IntVector cell, int distance) => new(cell.X + distance, cell.Y, cell.Z);

    static void WritePosition(BytePacker stream, IntVector position)
    {
        stream.Write(position.X);
        stream.Write(position.Y);
        stream.Write(position.Z);
    }
}

/// <summary>The parts that a cube's record omits. The higher bits contain the length of the row that starts there.</summary>
[Flags]
public enum CubeCompression : byte
{
    None = 0,
    /// <summary>The cube is undeformed, so there are no corner bytes.</summary>
    IdentityCorners = 1,
    /// <summary>A single material byte for all six faces.</summary>
    SingleMaterial = 2,
}
