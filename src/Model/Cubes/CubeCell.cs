using System.Buffers.Binary;

namespace Pavuro.Model;

/// <summary>
/// A cube as a value of 16 bytes, for storing hundreds of thousands. The default value is an empty cell: all corners are at the same point,
/// which isn't possible in a cube.
/// </summary>
public readonly struct CubeCell : IEquatable<CubeCell>
{
    /// <summary>The corners of an undeformed cube.</summary>
    public const ulong FullCorners = CornerGrid.Identity;

    const int FlagShift = 48, BrokenShift = 56;
    const ulong MaterialMask = (1UL << FlagShift) - 1;

    readonly ulong corners; // byte i is corner i
    readonly ulong faces; // bytes 0 to 5: the materials in the order of Face; byte 6: the undeformed sides; byte 7: the broken ones

    /// <param name="corners">The corner bytes, the first corner lowest.</param>
    /// <param name="materials">The six material bytes, the top lowest.</param>
    public CubeCell(ulong corners, ulong materials, FaceFlags brokenSides = 0)
    {
        this.corners = corners;
        faces = materials & MaterialMask | (ulong)CornerGrid.UndeformedSides(corners) << FlagShift | (ulong)brokenSides << BrokenShift;
    }

    public CubeCell(ReadOnlySpan<byte> corners, ReadOnlySpan<byte> materials)
        : this(BinaryPrimitives.ReadUInt64LittleEndian(corners), PackMaterials(materials)) { }

    /// <summary>An undeformed cube of one material.</summary>
    public CubeCell(byte material) : this(CornerGrid.Identity, Spread(material)) { }

    public bool IsEmpty => corners == 0;

    /// <summary>The eight corner bytes as one number, the first corner lowest.</summary>
    public ulong Corners => corners;

    /// <summary>The six material bytes as one number, the top lowest.</summary>
    public ulong Materials => faces & MaterialMask;

    /// <summary>Whether no corner was moved.</summary>
    public bool IsFull => corners == CornerGrid.Identity;

    /// <summary>Whether all six faces have the same material.</summary>
    public bool HasOneMaterial => Materials == Spread((byte)faces);

    /// <summary>
    /// Whether all corners are points of the corner grid, and not all are the first point. Cubes from untrusted sources may contain invalid
    /// corners.
    /// </summary>
    public bool HasValidCorners => !IsEmpty && CornerGrid.AreValid(corners);

    /// <summary>The faces without moved corners.</summary>
    public FaceFlags UnIndentedSides => (FaceFlags)(byte)(faces >> FlagShift);

    /// <summary>
    /// The sides at which an explosion separated the cube from a larger one. They only affect its appearance and are never stored.
    /// </summary>
    public FaceFlags BrokenSides => (FaceFlags)(faces >> BrokenShift);

    public byte this[Corner corner] => (byte)(corners >> 8 * (int)corner);

    public byte this[Face face] => (byte)(faces >> 8 * (int)face);

    /// <summary>The same cube as an explosion fragment.</summary>
    public CubeCell Broken(FaceFlags sides) => new(corners, faces, sides);

    /// <summary>Writes the eight corner bytes and the six material bytes.</summary>
    public void CopyTo(Span<byte> corners, Span<byte> materials)
    {
        BinaryPrimitives.WriteUInt64LittleEndian(corners, this.corners);
        BinaryPrimitives.WriteUInt32LittleEndian(materials, (uint)faces);
        BinaryPrimitives.WriteUInt16LittleEndian(materials[4..], (ushort)(faces >> 32));
    }

    public bool Equals(CubeCell other) => corners == other.corners && faces == other.faces;

    public override bool Equals(object? other) => other is CubeCell cell && Equals(cell);

    public override int GetHashCode() => HashCode.Combine(corners, faces);

    public static bool operator ==(CubeCell a, CubeCell b) => a.Equals(b);

    public static bool operator !=(CubeCell a, CubeCell b) => !a.Equals(b);

    internal static ulong Spread(byte material) => material * 0x010101010101UL;

    internal static ulong PackMaterials(ReadOnlySpan<byte> materials) =>
        BinaryPrimitives.ReadUInt32LittleEndian(materials) | (ulong)BinaryPrimitives.ReadUInt16LittleEndian(materials[4..]) << 32;
}
