using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Draws the graphic again behind itself, shifted and in a single color.</summary>
public class DropShadow : MeshEffect
{
    [Setting] Color color = Color.Black.WithAlpha(0.5f);
    [Setting] Vector2 distance = new(1, -1);
    [Setting] bool usesGraphicAlpha = true;

    public Color Color
    {
        get => color;
        set
        {
            color = value;
            Redraw();
        }
    }

    public Vector2 Distance
    {
        get => distance;
        set
        {
            distance = value;
            Redraw();
        }
    }

    /// <summary>Whether a transparent graphic has a fainter shadow.</summary>
    public bool UsesGraphicAlpha
    {
        get => usesGraphicAlpha;
        set
        {
            usesGraphicAlpha = value;
            Redraw();
        }
    }

    protected internal override void Modify(Shape shape) => shape.AddBehind(distance, color, usesGraphicAlpha);
}

/// <summary>An outline around the graphic, made of shadows in the four diagonal directions.</summary>
public class OutlineEffect : DropShadow
{
    protected internal override void Modify(Shape shape)
    {
        int own = shape.Count;
        foreach (var side in (ReadOnlySpan<Vector2>)[new(1, 1), new(1, -1), new(-1, 1), new(-1, -1)])
            shape.AddBehind(own, side * Distance, Color, UsesGraphicAlpha);
    }
}
