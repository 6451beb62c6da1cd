using System.Buffers.Binary;
using System.Numerics;

namespace Pavuro.Model;

/// <summary>
/// One cube: eight corners on its cell's corner grid, and a material for each face. Use <see cref="CubeCell"/> to store many cubes.
/// </summary>
public class CubeBase
{
    static readonly FaceFlags[] faceFlagsArray =
        [FaceFlags.Top, FaceFlags.Bottom, FaceFlags.Front, FaceFlags.Back, FaceFlags.Left, FaceFlags.Right];

    /// <summary>In drawing order.</summary>
    static readonly Corner[][] faceCorners =
    [
        [Corner.TopLeftFront, Corner.TopRightFront, Corner.TopRightBack, Corner.TopLeftBack],
        [Corner.BottomLeftBack, Corner.BottomRightBack, Corner.BottomRightFront, Corner.BottomLeftFront],
        [Corner.BottomLeftFront, Corner.BottomRightFront, Corner.TopRightFront, Corner.TopLeftFront],
        [Corner.BottomRightBack, Corner.BottomLeftBack, Corner.TopLeftBack, Corner.TopRightBack],
        [Corner.BottomLeftBack, Corner.BottomLeftFront, Corner.TopLeftFront, Corner.TopLeftBack],
        [Corner.BottomRightFront, Corner.BottomRightBack, Corner.TopRightBack, Corner.TopRightFront],
    ];

    byte[] byteCorners;
    readonly byte[] faceMaterials;

    /// <summary>Takes ownership of the two arrays.</summary>
    public CubeBase(byte[] byteCorners, byte[] faceMaterials)
    {
        this.byteCorners = byteCorners;
        this.faceMaterials = faceMaterials;
        SetCubeFlags(this);
    }

    /// <summary>Reads the rest of a cube's record after the flag byte.</summary>
    public CubeBase(BytePacker stream, byte flagByte)
    {
        byteCorners = new byte[8];
        faceMaterials = new byte[6];
        CubeDataPacker.ReadCompressedCube(flagByte, stream, byteCorners, faceMaterials);
        SetCubeFlags(this);
    }

    public CubeBase(CubeCell cell)
    {
        byteCorners = new byte[8];
        faceMaterials = new byte[6];
        cell.CopyTo(byteCorners, faceMaterials);
        UnIndentedSides = cell.UnIndentedSides;
    }

    /// <summary>An undeformed cube of one material.</summary>
    public CubeBase(byte material) : this(new CubeCell(material)) { }

    /// <summary>The position of each corner on the corner grid, in the order of <see cref="Corner"/>.</summary>
    public byte[] ByteCorners => byteCorners;

    /// <summary>The materials in the order of <see cref="Face"/>.</summary>
    public byte[] FaceMaterials => faceMaterials;

    /// <summary>The faces without moved corners.</summary>
    public FaceFlags UnIndentedSides { get; set; }

    /// <summary>The corners relative to the cell's center. Each read creates a new array.</summary>
    public Vector3[] Corners
    {
        get => CubeDataPacker.ByteArrayToCorners(byteCorners);
        set => byteCorners = CubeDataPacker.CornersToByteArray(value);
    }

    /// <summary>The corner bytes of an undeformed cube, in a new array.</summary>
    public static byte[] IdentityByteCorners => CubeDataPacker.IdentityByteCorners.ToArray();

    /// <summary>The corners of an undeformed cube, in a new array.</summary>
    public static Vector3[] IdentityCorners => CubeDataPacker.ByteArrayToCorners(CubeDataPacker.IdentityByteCorners);

    public static ReadOnlySpan<FaceFlags> FaceFlagsArray => faceFlagsArray;

    public CubeCell ToCell() => new(byteCorners, faceMaterials);

    public static void GetCorners(CubeBase cube, Span<Vector3> corners) => CubeDataPacker.ByteArrayToCorners(cube.byteCorners, corners);

    /// <summary>The material of a face; 0 without a cube.</summary>
    public static byte GetMaterial(CubeBase? cube, Face face) => cube is null ? (byte)0 : cube.faceMaterials[(int)face];

    public static CubeBase? Clone(CubeBase? cube) =>
        cube is null ? null : new(cube.byteCorners.AsSpan().ToArray(), cube.faceMaterials.AsSpan().ToArray());

    /// <summary>Updates the undeformed sides after the corner bytes have changed.</summary>
    public static void SetCubeFlags(CubeBase cube) =>
        cube.UnIndentedSides = CornerGrid.UndeformedSides(BinaryPrimitives.ReadUInt64LittleEndian(cube.byteCorners));

    /// <summary>The face for a single flag; <see cref="Face.Top"/> for other values.</summary>
    public static Face FaceFlagToFace(FaceFlags flag) => (Face)Math.Max(0, Array.IndexOf(faceFlagsArray, flag));

    /// <summary>The flag for a face; 0 for invalid values.</summary>
    public static FaceFlags FaceToFaceFlag(Face face) => (uint)face < 6 ? (FaceFlags)(1 << (int)face) : 0;

    /// <summary>Copies the four corners of a face, in drawing order. Does nothing for invalid faces.</summary>
    public static void GetFace(ReadOnlySpan<Vector3> corners, Span<Vector3> faceVertices, Face face)
    {
        if ((uint)face >= 6)
            return;
        var order = faceCorners[(int)face];
        for (int i = 0; i < order.Length; i++)
            faceVertices[i] = corners[(int)order[i]];
    }

    public override bool Equals(object? other) => other is CubeBase cube && this == cube;

    public override int GetHashCode()
    {
        int sum = 0;
        foreach (byte corner in byteCorners)
            sum += corner;
        foreach (byte material in faceMaterials)
            sum += material;
        return sum;
    }

    public static bool operator ==(CubeBase? a, CubeBase? b) => ReferenceEquals(a, b)
        || a is not null && b is not null
        && a.byteCorners.AsSpan().SequenceEqual(b.byteCorners) && a.faceMaterials.AsSpan().SequenceEqual(b.faceMaterials);

    public static bool operator !=(CubeBase? a, CubeBase? b) => !(a == b);

    internal static Corner[] CornersOf(Face face) => faceCorners[(int)face];
}

/// <summary>The corners of a cube: left is -x, bottom -y, front -z.</summary>
public enum Corner
{
    TopLeftFront,
    TopRightFront,
    TopRightBack,
    TopLeftBack,
    BottomLeftBack,
    BottomRightBack,
    BottomRightFront,
    BottomLeftFront,
}

public enum Face
{
    Top,
    Bottom,
    Front,
    Back,
    Left,
    Right,
}

[Flags]
public enum FaceFlags : byte
{
    Top = 1,
    Bottom = 2,
    Front = 4,
    Back = 8,
    Left = 16,
    Right = 32,
}
