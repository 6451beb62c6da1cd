using System.Buffers;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Vertex data for the GPU. Released as soon as it has been uploaded.</summary>
sealed class PackedVertices
{
    /// <summary>The parts of a mesh that <see cref="IsMixed"/>.</summary>
    internal const int PlainPart = 1, RarePart = 2;

    byte[]? bytes;

    internal VertexLayout Layout { get; private set; } = null!;

    internal int Length { get; private set; }

    internal int VertexCount => Length / Layout.Stride;

    /// <summary>
    /// Whether only some quads need the whole shader. The mesh is then drawn as two parts. Part 0 is always the whole mesh.
    /// </summary>
    internal bool IsMixed => Units.PlainQuads > 0 && Units.PlainQuads < VertexCount / 4;

    internal PackedUnits Units { get; private set; }

    internal void Set(VertexLayout layout, ReadOnlySpan<byte> data, PackedUnits units)
    {
        Layout = layout;
        Units = units;
        Length = data.Length;
        if (GraphicsDevice.Current is null)
            return;
        if (bytes is null || bytes.Length < data.Length)
        {
            if (bytes is not null)
                Return(bytes);
            bytes = ArrayPool<byte>.Shared.Rent(data.Length);
        }
        data.CopyTo(bytes);
    }

    internal byte[]? TakeBytes()
    {
        var taken = bytes;
        bytes = null;
        return taken;
    }

    internal void Return(byte[] taken) => ArrayPool<byte>.Shared.Return(taken);
}

/// <summary>
/// The meaning of a packed mesh's integers. The position in the object's space is <paramref name="Origin"/> plus the stored position times
/// <paramref name="Size"/> (0 counts as 1). This is included in the object's matrix, so shaders don't have to handle it.
/// <paramref name="Values"/> are for the mesh's own shader, which reads them as <c>uniform vec4 _MeshValues</c>. The first
/// <paramref name="PlainQuads"/> don't need the parts of that shader in <c>#ifdef RARE</c>.
/// </summary>
public readonly record struct PackedUnits(Vector3 Origin, float Size, Vector4 Values = default, int PlainQuads = 0)
{
    /// <summary>From stored positions to the object's space.</summary>
    public Matrix4x4 ToObject => Matrix4x4.CreateScale(Size == 0 ? 1 : Size) * Matrix4x4.CreateTranslation(Origin);
}
