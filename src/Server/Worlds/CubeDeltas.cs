using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Changes of single cubes: an action, a cell, and unless the cube goes, its form and materials. They stand back to back
/// without a length, so one bad record makes the rest unreadable.
/// </summary>
public static class CubeDeltas
{
    const byte LastCorner = 124;
    const byte Deleted = 0;
    const byte Added = 2;
    const byte FaceChanged = 3;
    const byte CornersChangedDone = 4;
    const byte RowOfOne = 1 << 2;

    /// <summary>Whether every record is whole and names cubes that can be built. Clients apply what they get without a test.</summary>
    public static bool IsValid(byte[] deltas, int materialCount)
    {
        var stream = new BytePacker(deltas);
        Span<byte> corners = stackalloc byte[8];
        Span<byte> materials = stackalloc byte[6];
        try
        {
            while (stream.Position < stream.Length)
            {
                byte action = stream.ReadByte();
                stream.Position += 6;
                if (action == Deleted)
                    continue;
                if (action is not (Added or FaceChanged or CornersChangedDone))
                    return false;
                byte flags = stream.ReadByte();
                CubeDataPacker.ReadCompressedCube(flags, stream, corners, materials);
                if (corners.ContainsAnyExceptInRange((byte)0, LastCorner)
                    || materials.ContainsAnyExceptInRange((byte)0, (byte)(materialCount - 1)))
                    return false;
            }
            return deltas.Length > 0;
        }
        catch (Exception exception) when (exception is EndOfStreamException or ArgumentException)
        {
            return false;
        }
    }

    public static void Apply(byte[] deltas, Dictionary<IntVector, byte[]> cubes)
    {
        var stream = new BytePacker(deltas);
        while (stream.Position < stream.Length)
        {
            byte action = stream.ReadByte();
            var cell = new IntVector(stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16());
            if (action == Deleted)
            {
                CubeDataPacker.RemoveCube(cell, cubes);
                continue;
            }
            byte[] record = stream.ReadBytes(CubeDataPacker.GetDataLength(stream));
            record[0] = (byte)(record[0] & 3 | RowOfOne);
            CubeDataPacker.AddCube(cell, record, cubes);
        }
    }
}
