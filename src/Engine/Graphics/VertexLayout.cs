namespace Pavuro.Engine;

/// <summary>How a shader reads the vertices of a packed mesh: its attributes by location.</summary>
public sealed class VertexLayout(int stride, params VertexAttribute[] attributes)
{
    /// <summary>Bytes from one vertex to the next.</summary>
    public int Stride { get; } = stride;

    public VertexAttribute[] Attributes { get; } = attributes;
}

/// <summary>
/// An input of a vertex shader. <paramref name="Normalized"/> maps integers to 0..1, and <paramref name="Integer"/> passes them unchanged.
/// </summary>
public readonly record struct VertexAttribute(int Location, int Offset, int Count, VertexValue Type, bool Normalized = false,
    bool Integer = false);

public enum VertexValue
{
    Byte,
    SignedByte,
    UShort,
    Short,
    UInt,
    Half,
    Float,
}
