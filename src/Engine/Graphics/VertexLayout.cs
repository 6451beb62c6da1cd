namespace Pavuro.Engine;

/// <summary>How a shader reads the vertices of a packed mesh: its attributes by location.</summary>
public sealed class VertexLayout(int stride, params VertexAttribute[] attributes)
{
    /// <summary>Bytes from one vertex to the next.</summary>
    public int Stride { get; } = stride;

    public VertexAttribute[] Attributes { get; } = attributes;
}
