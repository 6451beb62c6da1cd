using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Displays any texture, including those that cameras draw into. The window selects the visible part. Beyond the edges, the texture repeats
/// if its wrap mode allows it.
/// </summary>
public sealed class RawImage : Graphic, IContent
{
    [Setting] Texture? picture;
    [Setting] Vector2 windowMin, windowSize = Vector2.One;
    [Setting] float radius;

    public Texture? Texture
    {
        get => picture.OrNull();
        set
        {
            if (ReferenceEquals(picture, value))
                return;
            picture = value;
            Rebuild();
            if (Object is { } owner)
                owner.rect?.Invalidate();
        }
    }

    /// <summary>The lower left corner and the size, as fractions of the texture.</summary>
    public (Vector2 Min, Vector2 Size) Window
    {
        get => (windowMin, windowSize);
        set
        {
            (windowMin, windowSize) = value;
            Rebuild();
        }
    }

    /// <summary>The corner radius.</summary>
    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Rebuild();
        }
    }

    internal override Texture? Shown => Texture;

    float IContent.WantedWidth => Texture?.Width ?? Rect.SizeDelta.X;

    float IContent.MinWidth => 0;

    float IContent.GetWantedHeight(float width) => Texture?.Height ?? Rect.SizeDelta.Y;

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        var size = Rect.Size;
        new BoxPen
        {
            Min = Rect.Min,
            Size = size,
            TexMin = windowMin,
            TexSize = windowSize,
            Box = new(size * 0.5f, MathF.Min(radius, MathF.Min(size.X, size.Y) * 0.5f), 0),
            Color = Color.ToBytes(),
            Kind = Texture is null ? ShapeKind.Plain : ShapeKind.Picture,
        }.Add(shape, default, Vector2.One);
    }
}
