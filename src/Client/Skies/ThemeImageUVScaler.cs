namespace Pavuro.Client.Skies;

/// <summary>A picture as wide as its place: it repeats downwards, or is cut off there, and is never stretched.</summary>
public sealed class ThemeImageUVScaler : Component
{
    Vector2 shown;

    /// <summary>The template names it.</summary>
    public RawImage? Image { get; set; }

    protected override void Update()
    {
        var size = Get<Rect>()!.Size;
        if (size == shown || size.X <= 0 || Image.OrNone() is not { } image)
            return;
        shown = size;
        image.Window = (Vector2.Zero, new(1, size.Y / size.X));
    }
}
