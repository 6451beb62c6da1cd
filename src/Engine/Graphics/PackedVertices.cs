namespace Pavuro.Engine;

/// <summary>Vertex bytes waiting for upload, in a buffer that is kept between refills.</summary>
sealed class PackedVertices
{
    internal VertexLayout Layout { get; private set; } = null!;

    internal byte[] Bytes { get; private set; } = [];

    internal int Length { get; private set; }

    internal int VertexCount => Length / Layout.Stride;

    internal PackedUnits Units { get; private set; }

    internal void Set(VertexLayout layout, ReadOnlySpan<byte> bytes, PackedUnits units)
    {
        Layout = layout;
        Units = units;
        if (Bytes.Length < bytes.Length)
            Bytes = new byte[bytes.Length];
        bytes.CopyTo(Bytes);
        Length = bytes.Length;
    }
}
