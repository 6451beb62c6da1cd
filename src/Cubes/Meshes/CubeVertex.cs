namespace Pavuro.Cubes;

/// <summary>
/// The eight bytes of a vertex in a chunk's mesh: x, y and z in quarter cells from the chunk's corner; the material's tile; the light of
/// all four vertices of the face (three bits each, 0 to 4) with the face's index above; and the normal in two bytes. The unused bits above
/// the tile and the face index mark damage by explosions and level tops.
/// </summary>
public static class CubeVertex
{
    /// <summary>Length of a position step in cells.</summary>
    public const float Step = 0.25f;

    /// <summary>Flags in a vertex.</summary>
    public const ulong BrokenFace = 1UL << 30, LevelTop = 1UL << 31, BrokenCube = 1UL << 47;

    /// <summary>The tiles of lava, poison and clouds, and of bouncy materials.</summary>
    const uint FirstGlowing = 57, LastGlowing = 59, Bouncy = 26, SuperBouncy = 52;

    public static readonly VertexLayout Layout = new(8,
        new VertexAttribute(0, 0, 3, VertexValue.Byte),
        // The engine uses the highest bit, the cube shader the others.
        new VertexAttribute(6, 3, 1, VertexValue.Byte, Integer: true),
        new VertexAttribute(8, 3, 1, VertexValue.Byte, Integer: true),
        new VertexAttribute(9, 4, 1, VertexValue.UShort, Integer: true),
        new VertexAttribute(10, 6, 2, VertexValue.SignedByte, Normalized: true));

    /// <summary>Whether the face is broken, animated or glowing.</summary>
    public static bool IsRare(ulong vertex) =>
        (vertex & (BrokenFace | BrokenCube)) != 0
            || (uint)(vertex >> 24) % 64 is >= FirstGlowing and <= LastGlowing or Bouncy or SuperBouncy;

    /// <summary>Packs a direction with octahedral mapping, which the shader reverses.</summary>
    public static ushort PackNormal(Vector3 normal)
    {
        normal /= MathF.Abs(normal.X) + MathF.Abs(normal.Y) + MathF.Abs(normal.Z);
        var (x, y) = (normal.X, normal.Y);
        if (normal.Z < 0)
            (x, y) = ((1 - MathF.Abs(y)) * MathF.CopySign(1, x), (1 - MathF.Abs(x)) * MathF.CopySign(1, y));
        return (ushort)((byte)(sbyte)MathF.Round(x * 127) | (byte)(sbyte)MathF.Round(y * 127) << 8);
    }
}
