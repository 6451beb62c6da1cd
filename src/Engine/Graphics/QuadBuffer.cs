using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>
/// Collects quads for the current frame. Each has four vertices, drawn as triangles 0 1 2 and 2 3 0 that are visible from both sides.
/// </summary>
public sealed class QuadBuffer
{
    QuadVertex[] vertices = new QuadVertex[4096];

    internal int Count { get; private set; }

    internal ReadOnlySpan<QuadVertex> Vertices => vertices.AsSpan(0, Count);

    /// <summary>Adds the given number of quads, which the caller must fill immediately.</summary>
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

/// <summary>A vertex of a quad that is created for one frame.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct QuadVertex(Vector3 position, Vector2 texCoord, uint color)
{
    public Vector3 Position = position;
    public Vector2 TexCoord = texCoord;

    /// <summary>Red in the lowest byte, and alpha in the highest: see <see cref="Color.ToBytes"/>.</summary>
    public uint Color = color;
}
