namespace Pavuro.Foundation;

/// <summary>As <see cref="StreamedSpriteToImage"/>, but only when asked.</summary>
public sealed class StreamedSpriteToImageManual : StreamingAssetT<Sprite>
{
    Action? onAssetSetManual;

    public Image? Image { get; set; }

    /// <summary>The callback is called once, when the picture is there.</summary>
    public void Download(string address, Action? callback = null)
    {
        (Url, onAssetSetManual) = (address, callback);
        DownloadWhenPossible();
    }

    protected override void Start()
    {
    }

    protected override void OnAssetSet()
    {
        if ((Image ?? Get<Image>()).OrNone() is { } image)
            image.Sprite = Asset;
        var callback = onAssetSetManual;
        onAssetSetManual = null;
        callback?.Invoke();
    }
}
