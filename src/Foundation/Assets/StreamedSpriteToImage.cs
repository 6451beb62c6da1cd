namespace Pavuro.Foundation;

/// <summary>Shows a streamed picture on an image: its own object's unless another is set.</summary>
public sealed class StreamedSpriteToImage : StreamingAssetT<Sprite>
{
    public Image? Image { get; set; }

    protected override void OnAssetSet()
    {
        if ((Image ?? Get<Image>()).OrNone() is { } image)
            image.Sprite = Asset;
    }
}
