namespace Pavuro.Client.UI;

/// <summary>
/// Applies a gradient to a rectangle, from its left to its right edge. Shapes with several pieces, such as texts, get a vertical gradient
/// instead, from the height of the last piece to that of the first.
/// </summary>
public sealed class GradientEffectHorizontal : MeshEffect
{
    [Setting] Color left = Color.White, right = Color.White;

    public Color Left
    {
        get => left;
        set
        {
            left = value;
            Redraw();
        }
    }

    public Color Right
    {
        get => right;
        set
        {
            right = value;
            Redraw();
        }
    }

    protected override void Modify(Shape shape)
    {
        var vertices = shape.Vertices;
        if (vertices.Length == 4)
        {
            // Lower left, upper left, upper right, lower right.
            (vertices[0].Color, vertices[1].Color, vertices[2].Color, vertices[3].Color) = (left, left, right, right);
            return;
        }
        if (vertices.IsEmpty)
            return;
        float first = vertices[0].Position.Y, last = vertices[^1].Position.Y;
        foreach (ref var vertex in vertices)
            vertex.Color *= Color.Lerp(left, right, first == last ? 0 : (vertex.Position.Y - last) / (first - last));
    }
}
