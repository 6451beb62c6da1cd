using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>Takes quadrangles for this frame, four corners each, drawn as triangles 0 1 2 and 2 3 0 from both sides.</summary>
public sealed class QuadBuffer
{
    QuadVertex[] vertices = new QuadVertex[4096];

    internal int Count { get; private set; }

    internal ReadOnlySpan<QuadVertex> Vertices => vertices.AsSpan(0, Count);

    /// <summary>Room for so many quadrangles, to be filled at once.</summary>
    public Span<QuadVertex> Add(int quads)
    {
        int start = Count;
        Count += quads * 4;
        if (Count > vertices.Length)
            Array.Resize(ref vertices, Math.Max(Count, vertices.Length * 2));
        return vertices.AsSpan(start, quads * 4);
    }

    internal void Clear() => Count = 0;
}

/// <summary>A corner of a quadrangle made for one frame.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct QuadVertex(Vector3 position, Vector2 texCoord, uint color)
{
    public Vector3 Position = position;
    public Vector2 TexCoord = texCoord;

    /// <summary>Red in the lowest byte, alpha in the highest: see <see cref="Color.ToBytes"/>.</summary>
    public uint Color = color;
}
