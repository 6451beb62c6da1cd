/*
 * Draws a box in one color, or a sprite, into the object's rectangle. Setters call Rebuild only if
 * the value differs, and Draw makes the quads from the stored settings. A sprite with a border
 * that is filled whole goes through DrawSlices, which cuts it into up to nine quads. Everything
 * else goes through Paint, which describes the box to BoxPen and lets the fill kind decide which
 * part is added.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>An image or, without one, a box with rounded corners that is sharp at every size.</summary>
public class Image : Graphic, IContent
{
    [Setting] Sprite? sprite;
    [Setting] float radius, borderWidth, fillAmount = 1;
    [Setting] Color edgeColor = Color.Clear;
    [Setting] FillKind fill;
    [Setting] bool keepAspect;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (ReferenceEquals(sprite, value))
                return;
            sprite = value;
            Rebuild();
            // The wanted width and height come from the sprite's region, so a new sprite must also
            // invalidate the layout. Rebuilding alone only replaces the quads.
            if (Object is { } owner)
                owner.rect?.Invalidate();
        }
    }

    /// <summary>The corner radius. At most half of the shorter side is used.</summary>
    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>A line along the inside of the edge.</summary>
    public float BorderWidth
    {
        get => borderWidth;
        set => Change(ref borderWidth, value);
    }

    /// <summary>The color of the border. Without a border width, the color of a thin highlight on the upper edge.</summary>
    public Color EdgeColor
    {
        get => edgeColor;
        set => Change(ref edgeColor, value);
    }

    public FillKind Fill
    {
        get => fill;
        set => Change(ref fill, value);
    }

    /// <summary>From 0 to 1.</summary>
    public float FillAmount
    {
        get => fillAmount;
        // Math.Clamp lets NaN through, so NaN is turned into 0 first. A value of 1.4 becomes 1.
        set => Change(ref fillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1));
    }

    /// <summary>Whether the image fits into the rectangle without distortion.</summary>
    public bool KeepAspect
    {
        get => keepAspect;
        set => Change(ref keepAspect, value);
    }

    internal override Texture? Shown => sprite.OrNull()?.Texture.OrNull();

    float IContent.WantedWidth => sprite.OrNull()?.Region.Size.X ?? Rect.SizeDelta.X;

    float IContent.MinWidth => 0;

    /// <summary>
    /// A 200 by 100 region at width 80 wants a height of 40 with keepAspect, otherwise its own 100.
    /// A region without width falls back to the rectangle, which avoids a division by zero.
    /// </summary>
    float IContent.GetWantedHeight(float width) =>
        sprite.OrNull()?.Region.Size is { X: > 0 } size ? size.Y * (keepAspect ? width / size.X : 1) : Rect.SizeDelta.Y;

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Rebuild();
    }

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        Vector2 min = Rect.Min, max = Rect.Max;
        if (Shown is not { } texture)
        {
            Paint(shape, min, max, default, Vector2.One, sprite is null ? ShapeKind.Plain : ShapeKind.Picture);
            return;
        }
        var picture = sprite!;
        var whole = new Vector2(texture.Width, texture.Height);
        // Pixels become fractions of the texture: a 64 by 64 region at (64, 0) in a 256 by 128
        // texture spans (0.25, 0) to (0.5, 0.5).
        Vector2 texMin = picture.Region.Min / whole, texMax = (picture.Region.Min + picture.Region.Size) / whole;
        // DrawSlices knows nothing of the fill amount, the corner radius or keepAspect, so partly
        // filled sprites are stretched by Paint instead.
        if (picture.Border != default && fill == FillKind.Whole)
        {
            DrawSlices(shape, picture, min, max, texMin, texMax, whole);
            return;
        }
        if (keepAspect && picture.Region.Size is { X: > 0, Y: > 0 } size)
        {
            var room = max - min;
            // The smaller ratio makes both sides fit. A 50 by 50 sprite in 200 by 100 is doubled
            // to 100 by 100, and a pivot of 0.5 puts half of the free 100 units on its left.
            var shown = size * MathF.Min(room.X / size.X, room.Y / size.Y);
            min += (room - shown) * picture.Pivot;
            max = min + shown;
        }
        Paint(shape, min, max, texMin, texMax, ShapeKind.Picture);
    }

    void Paint(Shape shape, Vector2 min, Vector2 max, Vector2 texMin, Vector2 texMax, ShapeKind kind)
    {
        var size = max - min;
        if (size.X <= 0 || size.Y <= 0)
            return;
        var half = size * 0.5f;
        // The pen gets the whole box even if only a part is filled, so the corners stay where they
        // are. A radius of 20 on a 100 by 30 box is cut to 15.
        var pen = new BoxPen
        {
            Min = min,
            Size = size,
            TexMin = texMin,
            TexSize = texMax - texMin,
            Box = new(half, MathF.Min(radius, MathF.Min(half.X, half.Y)), borderWidth),
            Color = Color.ToBytes(),
            Edge = edgeColor.ToBytes(),
            Kind = kind,
        };
        float shown = fillAmount;
        // Whole ignores the amount. The other kinds add no quads at 0.
        switch (fill)
        {
            case FillKind.Whole:
                pen.Add(shape, Vector2.Zero, Vector2.One);
                break;
            case FillKind.Horizontal when shown > 0:
                pen.Add(shape, Vector2.Zero, new(shown, 1));
                break;
            case FillKind.Vertical when shown > 0:
                pen.Add(shape, Vector2.Zero, new(1, shown));
                break;
            case FillKind.Radial when shown > 0:
                pen.AddPie(shape, shown);
                break;
        }
    }

    void DrawSlices(Shape shape, Sprite picture, Vector2 min, Vector2 max, Vector2 texMin, Vector2 texMax, Vector2 whole)
    {
        var border = picture.Border;
        // If there is less space than the borders need, they shrink together.
        float squeeze = MathF.Min(1, MathF.Min((max.X - min.X) / MathF.Max(1, border.Left + border.Right),
            (max.Y - min.Y) / MathF.Max(1, border.Top + border.Bottom)));
        // With borders of 20 left and right in a width of 30, squeeze is 0.75: each takes 15, and
        // the empty middle column is skipped below.
        Span<float> x = [min.X, min.X + border.Left * squeeze, max.X - border.Right * squeeze, max.X];
        Span<float> y = [min.Y, min.Y + border.Bottom * squeeze, max.Y - border.Top * squeeze, max.Y];
        // The cuts in the texture aren't squeezed, so a shrunken border still shows its whole
        // picture.
        Span<float> u = [texMin.X, texMin.X + border.Left / whole.X, texMax.X - border.Right / whole.X, texMax.X];
        Span<float> v = [texMin.Y, texMin.Y + border.Bottom / whole.Y, texMax.Y - border.Top / whole.Y, texMax.Y];
        uint color = Color.ToBytes();
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
                if (x[column + 1] > x[column] && y[row + 1] > y[row])
                    shape.AddQuad(new(x[column], y[row]), new(x[column + 1], y[row + 1]), new(u[column], v[row]),
                        new(u[column + 1], v[row + 1]), color, ShapeKind.Picture);
    }
}

/// <summary>Which part of an image is visible.</summary>
public enum FillKind
{
    /// <summary>
    /// As the first value, this is the default of a new image.
    /// </summary>
    Whole,

    /// <summary>From the left.</summary>
    Horizontal,

    /// <summary>From the bottom.</summary>
    Vertical,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}
