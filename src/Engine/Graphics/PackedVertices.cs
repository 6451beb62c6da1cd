using System.Buffers;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Vertex bytes on their way to the graphics card; they stay no longer than until they are there.</summary>
sealed class PackedVertices
{
    /// <summary>Of a mesh that <see cref="IsMixed"/>.</summary>
    internal const int PlainPart = 1, RarePart = 2;

    byte[]? bytes;

    internal VertexLayout Layout { get; private set; } = null!;

    internal int Length { get; private set; }

    internal int VertexCount => Length / Layout.Stride;

    /// <summary>Some need the whole shader and some don't, so they are drawn as two parts. Part 0 is always all of the mesh.</summary>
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
/// What the whole numbers of a packed mesh mean. The position in the object's space is <paramref name="Origin"/> plus the stored
/// one times <paramref name="Size"/> (0 counts as 1); drawing puts this into the object's matrix, so shaders never see it.
/// <paramref name="Values"/> are for the mesh's own shader, which reads them as <c>uniform vec4 _MeshValues</c>. Its first
/// <paramref name="PlainQuads"/> need nothing of what stands behind <c>#ifdef RARE</c> there.
/// </summary>
public readonly record struct PackedUnits(Vector3 Origin, float Size, Vector4 Values = default, int PlainQuads = 0)
{
    /// <summary>From stored positions to the object's space.</summary>
    public Matrix4x4 ToObject => Matrix4x4.CreateScale(Size == 0 ? 1 : Size) * Matrix4x4.CreateTranslation(Origin);
}
