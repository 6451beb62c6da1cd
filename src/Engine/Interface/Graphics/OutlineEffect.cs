using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A rim around the graphic, made of shadows to all four corners.</summary>
public class OutlineEffect : DropShadow
{
    protected internal override void Modify(Shape shape)
    {
        int own = shape.Count;
        foreach (var side in (ReadOnlySpan<Vector2>)[new(1, 1), new(1, -1), new(-1, 1), new(-1, -1)])
            shape.AddBehind(own, side * Distance, Color, UsesGraphicAlpha);
    }
}
