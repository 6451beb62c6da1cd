namespace Pavuro.Spare;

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

/// <summary>As <see cref="StreamedSpriteToImage"/>, but only when asked.</summary>
public sealed class StreamedSpriteToImageManual : StreamingAssetT<Sprite>
{
    /// <summary>Keeps pictures by their addresses, for whoever shows the same ones again and again.</summary>
    public static class StreamedAssetSpriteHandler
    {
        /// <summary>Null for one that wasn't kept.</summary>
        public static Sprite? GetSprite(string url) => SessionState.Get<Kept>().GetValueOrDefault(url);

        public static void CacheSpriteUrl(string url, Sprite sprite) => SessionState.Get<Kept>()[url] = sprite;

        sealed class Kept : Dictionary<string, Sprite>;
    }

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

/// <summary>Shows a picture file from the streamed files on a raw image: its own object's unless another is set.</summary>
public sealed class StreamPngToSprite : Component
{
    Action<WebRequest>? callback;
    Texture? loaded;

    public RawImage? RawImage { get; set; }

    public bool CurrentlyDownloading { get; private set; }

    public Action? OnDownloadFinish { get; set; }

    RawImage? Shown => (RawImage ?? Get<RawImage>()).OrNone();

    /// <summary>Takes an address below the streamed files; an earlier download and its picture go first.</summary>
    public void StartDownloading(string address)
    {
        CancelDownload();
        CurrentlyDownloading = true;
        // A new one each time: an answer to the earlier question is then known as such.
        Action<WebRequest> mine = null!;
        callback = mine = request =>
        {
            if (callback == mine && !IsGone)
                StreamingTextureLoaded(request);
        };
        AsyncWWWManager.WWWRequest(new CachedGetRequest(Urls.StreamingAssets + address, mine,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    public void CancelDownload()
    {
        DestroyTexture();
        CurrentlyDownloading = false;
        if (callback is { } asked)
            AsyncWWWManager.UnsubscribeWWWRequest(asked);
        callback = null;
    }

    public void DestroyTexture()
    {
        loaded.OrNone()?.Destroy();
        loaded = null;
        if (Shown.OrNone() is { } image)
            image.Texture = null;
    }

    protected override void OnDestroy() => CancelDownload();

    void StreamingTextureLoaded(WebRequest request)
    {
        CurrentlyDownloading = false;
        if (request.Error.Length > 0 || Texture.Decode(request.Bytes, LoggedAddress.Of(request.Url)) is not { } texture)
        {
            Log.Info($"URL: {LoggedAddress.Of(request.Url)}: {request.Error}");
            Log.Error("Error streaming png to sprite");
            return;
        }
        loaded = texture;
        if (Shown.OrNone() is { } image)
            image.Texture = texture;
        OnDownloadFinish?.Invoke();
    }
}
