using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// The point of the parent to which a rectangle is attached, and the rectangle's own point. All values are fractions of the size, from the
/// lower left. If <paramref name="Min"/> and <paramref name="Max"/> differ, the rectangle stretches with the parent.
/// </summary>
public readonly record struct Anchor(Vector2 Min, Vector2 Max, Vector2 Pivot)
{
    public static readonly Anchor
        TopLeft = new(0, 1), Top = new(0.5f, 1), TopRight = new(1, 1),
        Left = new(0, 0.5f), Center = new(0.5f, 0.5f), Right = new(1, 0.5f),
        BottomLeft = new(0, 0), Bottom = new(0.5f, 0), BottomRight = new(1, 0);

    /// <summary>Covers the parent.</summary>
    public static readonly Anchor Fill = new(Vector2.Zero, Vector2.One, new(0.5f));

    /// <summary>At the top or bottom edge of the parent, with the same width.</summary>
    public static readonly Anchor FillTop = new(new(0, 1), Vector2.One, new(0.5f, 1)),
        FillBottom = new(Vector2.Zero, new(1, 0), new(0.5f, 0));

    /// <summary>At the left or right edge of the parent, with the same height.</summary>
    public static readonly Anchor FillLeft = new(Vector2.Zero, new(0, 1), new(0, 0.5f)),
        FillRight = new(new(1, 0), Vector2.One, new(1, 0.5f));

    Anchor(float x, float y) : this(new(x, y), new(x, y), new(x, y)) { }
}

/// <summary>Distances from the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Right, float Top, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }

    public Edges(float horizontal, float vertical) : this(horizontal, horizontal, vertical, vertical) { }

    public static implicit operator Edges(float all) => new(all);
}
