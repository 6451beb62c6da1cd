using System.Buffers.Binary;
using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// The byte forms of cubes, and the upkeep of a cube dictionary in row form. A record is a flag byte, the eight corner
/// bytes unless the cube is undeformed, and one material byte or six.
/// </summary>
/// <remarks>
/// In a cube dictionary every occupied cell has its own record. One that counts n cubes starts a row over n cells along
/// x; the other cells of the row hold equal records that count 0.
/// </remarks>
public static class CubeDataPacker
{
    /// <summary>The longest row: six bits of the flag byte count its cubes.</summary>
    public const int RowMaxLength = 63;

    const int CompressionBits = 3;
    const int LongestRecord = 15;

    static readonly byte[] identityByteCorners = [20, 120, 124, 24, 4, 104, 100, 0];

    public static ReadOnlySpan<byte> IdentityByteCorners => identityByteCorners;

    /// <summary>The corner byte of a point of the corner grid. Other points are refused, not rounded.</summary>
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

    /// <summary>Adds to the flags what the record of this cube can leave out.</summary>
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
        Span<byte> record = stackalloc byte[LongestRecord];
        stream.Write(record[..FillRecord(record, corners, materials)]);
    }

    /// <summary>Writes a single cube with its cell.</summary>
    public static void WriteCompressedCube(BytePacker stream, short x, short y, short z, ReadOnlySpan<byte> corners,
        ReadOnlySpan<byte> materials)
    {
        WritePosition(stream, new(x, y, z));
        WriteCompressedCubeData(stream, corners, materials);
    }

    /// <summary>The length of the record at the stream's position, which stays.</summary>
    public static int GetDataLength(BytePacker stream)
    {
        byte flags = stream.ReadByte();
        stream.Position--;
        return GetDataLength(flags);
    }

    /// <summary>Reads what follows the flag byte of a record.</summary>
    public static void ReadCompressedCube(byte flagByte, BytePacker stream, Span<byte> corners, Span<byte> materials) =>
        ReadCube(flagByte, stream.ReadSpan(GetDataLength(flagByte) - 1)).CopyTo(corners, materials);

    public static int GetCubesInRow(byte flagByte) => flagByte >> 2;

    public static byte SetCubesInRow(byte flagByte, int count) => (byte)(count << 2 | flagByte & CompressionBits);

    /// <summary>Whether two records hold the same cube, whatever their rows.</summary>
    public static bool AreCubesEqual(byte[] a, byte[] b) => a.Length == b.Length && a.AsSpan(1).SequenceEqual(b.AsSpan(1));

    /// <summary>The record of the next row start to the left or right, none when an empty cell comes first.</summary>
    public static byte[]? GetCubeOriginal(IntVector position, bool left, Dictionary<IntVector, byte[]> cubes, out IntVector start)
    {
        start = position;
        do
        {
            start = Beside(start, left ? -1 : 1);
            if (!cubes.TryGetValue(start, out var record))
                return null;
            if (GetCubesInRow(record[0]) > 0)
                return record;
        }
        while (start != position);
        return null;
    }

    /// <summary>The record of the row that holds a cell, none for an empty cell.</summary>
    public static byte[]? GetCubeByteData(IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        if (!cubes.TryGetValue(position, out var record))
            return null;
        return GetCubesInRow(record[0]) > 0 ? record : GetCubeOriginal(position, true, cubes, out _);
    }

    /// <summary>Puts a cube into a cell, in place of the one that may be there.</summary>
    public static void AddCube(IntVector position, byte[] record, Dictionary<IntVector, byte[]> cubes)
    {
        if (cubes.TryGetValue(position, out var old))
        {
            if (AreCubesEqual(old, record))
                return;
            int rest = GetCubesInRow(old[0]) - 1;
            if (rest > 0)
                SetCount(cubes[Beside(position, 1)], rest);
        }

        // A copy, as the row's length is kept in it: the caller may add one record to many cells.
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
            var next = Beside(position, 1);
            SetCount(cubes[next], rest);
            CombineRows(next, cubes);
        }
        else if (GetCubeOriginal(position, true, cubes, out var start) is { } row)
        {
            SplitRow(row, start, position, cubes);
        }
    }

    /// <summary>Joins the row that starts in a cell with equal neighbours, as far as the longest row allows.</summary>
    public static void CombineRows(IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        var row = cubes[position];
        if (GetCubeOriginal(position, true, cubes, out _) is { } left && Join(left, row))
            row = left;
        if (GetCubeOriginal(position, false, cubes, out _) is { } right)
            Join(row, right);
    }

    /// <summary>The cube dictionary of cubes that are given cell by cell.</summary>
    public static Dictionary<IntVector, byte[]> ToRows(IReadOnlyDictionary<IntVector, CubeCell> cells)
    {
        var cubes = new Dictionary<IntVector, byte[]>(cells.Count);
        foreach (var (position, cube) in cells)
            if (!cube.IsEmpty)
                AddCube(position, cube, cubes);
        return cubes;
    }

    /// <summary>The byte form of a whole cube dictionary: the number of rows, and each with its first cell.</summary>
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

    /// <summary>Writes one row of those in <see cref="WriteRows"/>.</summary>
    public static void WriteRow(BytePacker stream, CubeRow row)
    {
        var cube = row.Cube;
        Span<byte> bytes = stackalloc byte[6 + LongestRecord + 2];
        BinaryPrimitives.WriteInt16BigEndian(bytes, row.Start.X);
        BinaryPrimitives.WriteInt16BigEndian(bytes[2..], row.Start.Y);
        BinaryPrimitives.WriteInt16BigEndian(bytes[4..], row.Start.Z);
        var flags = (cube.IsFull ? CubeCompression.IdentityCorners : 0) | (cube.HasOneMaterial ? CubeCompression.SingleMaterial : 0);
        bytes[6] = SetCubesInRow((byte)flags, row.Length);
        // What is written too much lies behind the end.
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[7..], cube.Corners);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[(cube.IsFull ? 7 : 15)..], cube.Materials);
        stream.Write(bytes[..(6 + GetDataLength((byte)flags))]);
    }

    /// <summary>The cube dictionary that <see cref="WriteRows"/> gave the bytes of.</summary>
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
                var cell = Beside(row.Start, i);
                overlap |= !cubes.TryAdd(cell, record);
                cubes[cell] = record;
            }
        }
        return overlap ? Regroup(cubes) : cubes;
    }

    internal static int GetDataLength(byte flags) =>
        1 + ((flags & (byte)CubeCompression.IdentityCorners) != 0 ? 0 : 8) + ((flags & (byte)CubeCompression.SingleMaterial) != 0 ? 1 : 6);

    /// <summary>The cube of a record, given what follows the flag byte.</summary>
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

    /// <summary>A record of its own for each cell, as the row's length is kept in it.</summary>
    static byte[] GetRecord(CubeCell cube)
    {
        Span<byte> corners = stackalloc byte[8], materials = stackalloc byte[6], record = stackalloc byte[LongestRecord];
        cube.CopyTo(corners, materials);
        return record[..FillRecord(record, corners, materials)].ToArray();
    }

    /// <summary>Writes the record of a single cube to the front of the span and returns its length.</summary>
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

    /// <summary>Takes a cell out of the row that covers it. False when it was the row's last, or not in it.</summary>
    static bool SplitRow(byte[] row, IntVector start, IntVector position, Dictionary<IntVector, byte[]> cubes)
    {
        int count = GetCubesInRow(row[0]), distance = (ushort)(position.X - start.X), rest = count - distance - 1;
        if (rest < 0)
            return false;
        SetCount(row, distance);
        CombineRows(start, cubes);
        if (rest == 0)
            return false;
        var next = Beside(position, 1);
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

    /// <summary>Builds the rows anew: where rows from outside lay over each other, their counts no longer hold.</summary>
    static Dictionary<IntVector, byte[]> Regroup(Dictionary<IntVector, byte[]> cells)
    {
        var cubes = new Dictionary<IntVector, byte[]>(cells.Count);
        foreach (var (position, record) in cells)
            AddCube(position, record, cubes);
        return cubes;
    }

    static void SetCount(byte[] record, int count) => record[0] = SetCubesInRow(record[0], count);

    static IntVector Beside(IntVector cell, int distance) => new(cell.X + distance, cell.Y, cell.Z);

    static void WritePosition(BytePacker stream, IntVector position)
    {
        stream.Write(position.X);
        stream.Write(position.Y);
        stream.Write(position.Z);
    }
}

/// <summary>What the record of a cube leaves out. The bits above count the cubes of the row that starts there.</summary>
[Flags]
public enum CubeCompression : byte
{
    None = 0,
    /// <summary>The cube is undeformed: no corner bytes.</summary>
    IdentityCorners = 1,
    /// <summary>One material byte for all six faces.</summary>
    SingleMaterial = 2,
}
