using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// The quads that a graphic draws, with four vertices each: lower left, upper left, upper right, lower right. Cached until the graphic
/// changes.
/// </summary>
public sealed class Shape
{
    ShapeVertex[] vertices = [];

    public int Count { get; private set; }

    public Span<ShapeVertex> Vertices => vertices.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Adds the given number of quads, which the caller must fill immediately.</summary>
    public Span<ShapeVertex> Add(int quads)
    {
        int start = Count;
        Count += quads * 4;
        if (Count > vertices.Length)
            Array.Resize(ref vertices, Math.Max(Count, vertices.Length * 2));
        var added = vertices.AsSpan(start, quads * 4);
        added.Clear();
        return added;
    }

    /// <summary>Draws everything again behind itself, shifted and in another color.</summary>
    public void AddBehind(Vector2 offset, Color color, bool keepAlpha = true) => AddBehind(Count, offset, color, keepAlpha);

    /// <summary>The same for the given number of last vertices.</summary>
    internal void AddBehind(int last, Vector2 offset, Color color, bool keepAlpha)
    {
        int before = Count;
        Add(last / 4);
        Array.Copy(vertices, 0, vertices, last, before);
        Array.Copy(vertices, Count - last, vertices, 0, last);
        for (int i = 0; i < last; i++)
        {
            ref var vertex = ref vertices[i];
            vertex.Position += offset;
            float alpha = keepAlpha ? (vertex.Bytes >> 24) / 255f : 1;
            vertex.Bytes = color.WithAlpha(color.A * alpha).ToBytes();
            vertex.Edge = 0;
        }
    }

    /// <summary>Puts another shape behind everything.</summary>
    internal void AddBehind(Shape other)
    {
        int before = Count;
        Add(other.Count / 4);
        Array.Copy(vertices, 0, vertices, other.Count, before);
        other.Vertices.CopyTo(vertices);
    }

    internal void AddQuad(Vector2 min, Vector2 max, Vector2 texMin, Vector2 texMax, uint color, ShapeKind kind)
    {
        var quad = Add(1);
        quad[0].Position = min;
        quad[1].Position = new(min.X, max.Y);
        quad[2].Position = max;
        quad[3].Position = new(max.X, min.Y);
        quad[0].TexCoord = texMin;
        quad[1].TexCoord = new(texMin.X, texMax.Y);
        quad[2].TexCoord = texMax;
        quad[3].TexCoord = new(texMax.X, texMin.Y);
        foreach (ref var vertex in quad)
        {
            vertex.Bytes = color;
            vertex.Kind = (uint)kind;
        }
    }
}

enum ShapeKind : uint
{
    /// <summary>A single color.</summary>
    Plain,
    Glyph,
    Picture,

    /// <summary>A box with a soft edge: a shadow or a glow.</summary>
    Soft,
}
