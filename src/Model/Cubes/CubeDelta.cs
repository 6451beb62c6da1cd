namespace Pavuro.Model;

/// <summary>
/// A changed cell of a prototype, as sent between client and server. Records follow each other without separators; the length of each
/// depends on its content. <see cref="Cube"/> is empty if the action doesn't set a cube.
/// </summary>
public readonly record struct CubeDelta(CubeAction Action, IntVector Position, CubeCell Cube = default)
{
    /// <summary>Whether the action sets the cell to this cube.</summary>
    public bool HasCube => HoldsCube(Action);

    public byte[] ToBytes()
    {
        var stream = new BytePacker();
        stream.Write((byte)Action);
        if (HasCube)
        {
            Span<byte> corners = stackalloc byte[8], materials = stackalloc byte[6];
            Cube.CopyTo(corners, materials);
            CubeDataPacker.WriteCompressedCube(stream, Position.X, Position.Y, Position.Z, corners, materials);
        }
        else
        {
            stream.Write(Position.X);
            stream.Write(Position.Y);
            stream.Write(Position.Z);
        }
        return stream.ToArray();
    }

    public static CubeDelta Read(BytePacker stream)
    {
        var action = (CubeAction)stream.ReadByte();
        var position = new IntVector(stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16());
        if (!HoldsCube(action))
            return new(action, position);
        Span<byte> corners = stackalloc byte[8], materials = stackalloc byte[6];
        CubeDataPacker.ReadCompressedCube(stream.ReadByte(), stream, corners, materials);
        return new(action, position, new(corners, materials));
    }

    static bool HoldsCube(CubeAction action) => action is CubeAction.Added or CubeAction.FaceChanged or CubeAction.CornersChangedDone;
}

/// <summary>A change to a cube of a prototype.</summary>
public enum CubeAction : byte
{
    Deleted,
    /// <summary>A corner is being dragged. Never sent.</summary>
    CornersChanged,
    Added,
    FaceChanged,
    CornersChangedDone,
}
