using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A small icon made of lines: <see cref="Strokes.Tick"/>, <see cref="Strokes.Cross"/>, an arrow.</summary>
public sealed class Sign : Box
{
    readonly Strokes strokes;

    public Sign(string name, Vector2[] points) : base(name)
    {
        strokes = Add(new Strokes { Points = points });
        Size = new(24);
    }

    public Color Color
    {
        get => strokes.Color;
        set => strokes.Color = value;
    }

    public float Thickness
    {
        get => strokes.Thickness;
        set => strokes.Thickness = value;
    }
}
