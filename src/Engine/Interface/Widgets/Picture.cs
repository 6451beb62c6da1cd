/*
 * Wraps an Image component in a box and forwards the drawing properties to it, so the component
 * holds all of the state. Other widgets use it for icons and plain colored boxes, and pass it on
 * where an Image is expected.
 */
namespace Pavuro.Engine;

/// <summary>An image, an icon, or a plain box. Without a size, it is as large as the image.</summary>
public sealed class Picture : Box
{
    readonly Image image;

    public Picture(string name = "Picture") : base(name)
    {
        image = Add(new Image { KeepAspect = true });
        // Setting Size later turns fitting off for both sides, setting Width or Height only for
        // that side. An icon with Size 28 thus stays 28 units, whatever its sprite.
        FitContent();
    }

    public Sprite? Sprite
    {
        get => image.Sprite;
        set => image.Sprite = value;
    }

    public Color Color
    {
        get => image.Color;
        set => image.Color = value;
    }

    public float Radius
    {
        get => image.Radius;
        set => image.Radius = value;
    }

    public FillKind Fill
    {
        get => image.Fill;
        set => image.Fill = value;
    }

    public float FillAmount
    {
        get => image.FillAmount;
        set => image.FillAmount = value;
    }

    public float BorderWidth
    {
        get => image.BorderWidth;
        set => image.BorderWidth = value;
    }

    public Color EdgeColor
    {
        get => image.EdgeColor;
        set => image.EdgeColor = value;
    }

    /// <summary>Prevents distortion of the image. On by default.</summary>
    public bool KeepAspect
    {
        get => image.KeepAspect;
        set => image.KeepAspect = value;
    }

    public bool ReceivesPointer
    {
        get => image.ReceivesPointer;
        set => image.ReceivesPointer = value;
    }

    public static implicit operator Image(Picture picture) => picture.image;
}
