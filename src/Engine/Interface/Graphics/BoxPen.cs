using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Draws parts of a box. Positions are fractions of its size, from the lower left.</summary>
struct BoxPen
{
    internal Vector2 Min, Size, TexMin, TexSize;
    internal Vector4 Box;
    internal uint Color, Edge;
    internal ShapeKind Kind;

    internal readonly void Add(Shape shape, Vector2 from, Vector2 to)
    {
        var quad = shape.Add(1);
        quad[0] = Corner(from);
        quad[1] = Corner(new(from.X, to.Y));
        quad[2] = Corner(to);
        quad[3] = Corner(new(to.X, from.Y));
    }

    /// <summary>Draws a sector, clockwise from the top. <paramref name="part"/> is its fraction of the whole.</summary>
    internal readonly void AddPie(Shape shape, float part)
    {
        var center = new Vector2(0.5f);
        float at = 0;
        while (at < part)
        {
            // Corners are at odd eighths of the full circle.
            float next = MathF.Min(part, (MathF.Floor((at + 0.125f) * 4 + 0.0001f) + 1) / 4 - 0.125f);
            if (next <= at)
                next = part;
            var quad = shape.Add(1);
            quad[0] = Corner(center);
            quad[1] = Corner(OnEdge(at));
            quad[2] = Corner(OnEdge(next));
            quad[3] = quad[0];
            at = next;
        }
    }

    static Vector2 OnEdge(float part)
    {
        var (sin, cos) = MathF.SinCos(part * MathF.Tau);
        float reach = 0.5f / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new(0.5f + sin * reach, 0.5f + cos * reach);
    }

    readonly ShapeVertex Corner(Vector2 place) => new()
    {
        Position = Min + Size * place,
        TexCoord = TexMin + TexSize * place,
        Spot = Size * (place - new Vector2(0.5f)),
        Box = Box,
        Bytes = Color,
        Edge = Edge,
        Kind = (uint)Kind,
    };
}
