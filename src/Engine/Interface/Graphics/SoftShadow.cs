using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A soft shadow around and below a box.</summary>
public sealed class SoftShadow : MeshEffect
{
    /// <summary>The distance over which it fades, in units.</summary>
    public float Reach { get; set; } = 24;

    public Color Color { get; set; } = Color.Black.WithAlpha(0.45f);

    protected internal override void Modify(Shape shape)
    {
        var drawn = new Shape();
        var size = Rect.Size;
        var rim = new Vector2(Reach) / size;
        new BoxPen
        {
            Min = Rect.Min - new Vector2(0, Reach * 0.3f),
            Size = size,
            Box = new(size * 0.5f, Reach, Reach),
            Color = Color.ToBytes(),
            Kind = ShapeKind.Soft,
        }.Add(drawn, -rim, Vector2.One + rim);
        shape.AddBehind(drawn);
    }
}
