using System.Buffers;

namespace Pavuro.Engine;

/// <summary>Vertex bytes on their way to the graphics card; they stay no longer than until they are there.</summary>
sealed class PackedVertices
{
    byte[]? bytes;

    internal VertexLayout Layout { get; private set; } = null!;

    internal int Length { get; private set; }

    internal int VertexCount => Length / Layout.Stride;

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
