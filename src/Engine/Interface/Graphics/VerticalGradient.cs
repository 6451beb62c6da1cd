/*
 * Finds the lowest and highest vertex of a shape, then multiplies each vertex color by a blend of
 * the two colors according to its relative height. Both setters call Redraw after storing.
 */
namespace Pavuro.Engine;

/// <summary>Multiplies the graphic's colors with a vertical gradient.</summary>
public class VerticalGradient : MeshEffect
{
    [Setting] Color top = Color.White, bottom = new(0.5f, 0.5f, 0.5f);

    public Color Top
    {
        get => top;
        set
        {
            top = value;
            Redraw();
        }
    }

    public Color Bottom
    {
        get => bottom;
        set
        {
            bottom = value;
            Redraw();
        }
    }

    protected internal override void Modify(Shape shape)
    {
        float low = float.MaxValue, high = float.MinValue;
        foreach (ref readonly var vertex in shape.Vertices)
        {
            low = MathF.Min(low, vertex.Position.Y);
            high = MathF.Max(high, vertex.Position.Y);
        }
        // Without vertices low stays above high, and a flat shape makes them equal; returning here
        // avoids dividing by zero below.
        if (high <= low)
            return;
        foreach (ref var vertex in shape.Vertices)
            vertex.Color *= Color.Lerp(bottom, top, (vertex.Position.Y - low) / (high - low));
    }
}
