namespace Pavuro.Client.ThemeScreens;

/// <summary>Fits an image to the available width without stretching. It is repeated or cut off at the bottom.</summary>
public sealed class ThemeImageUVScaler : Component
{
    (Vector2 Size, Texture? Picture) shown;

    public required RawImage Image { get; set; }

    protected override void LateUpdate()
    {
        var size = Rect.Size;
        if (Image.Texture.OrNull() is not { } picture || size.X <= 0 || shown == (size, picture))
            return;
        shown = (size, picture);
        Image.Window = (Vector2.Zero, new(1, size.Y / size.X * picture.Width / picture.Height));
    }
}
