/*
 * Wraps a single RawImage in a box: the constructor adds it before calling FitContent, and the
 * properties and the conversion reach that same image, so the view keeps no state besides it.
 */
namespace Pavuro.Engine;

/// <summary>Displays a texture unchanged, including those that cameras draw into.</summary>
public sealed class TextureView : Box
{
    readonly RawImage image;

    public TextureView(string name = "TextureView") : base(name)
    {
        image = Add<RawImage>();
        FitContent();
    }

    public Texture? Texture
    {
        get => image.Texture;
        set => image.Texture = value;
    }

    public float Radius
    {
        get => image.Radius;
        set => image.Radius = value;
    }

    public static implicit operator RawImage(TextureView view) => view.image;
}
