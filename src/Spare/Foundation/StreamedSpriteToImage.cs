namespace Pavuro.Spare;

/// <summary>Sets the streamed sprite of an image, by default that of its own object.</summary>
public sealed class StreamedSpriteToImage : StreamingAssetT<Sprite>
{
    public Image? Image { get; set; }

    protected override void OnAssetSet()
    {
        if ((Image ?? Get<Image>()).OrNull() is { } image)
            image.Sprite = Asset;
    }
}

/// <summary>Like <see cref="StreamedSpriteToImage"/>, but only downloads on request.</summary>
public sealed class StreamedSpriteToImageManual : StreamingAssetT<Sprite>
{
    /// <summary>Caches sprites by URL, for callers that show the same ones repeatedly.</summary>
    public static class StreamedAssetSpriteHandler
    {
        /// <summary>Returns null if the sprite isn't cached.</summary>
        public static Sprite? GetSprite(string url) => SessionState.Get<PerSession>().GetValueOrDefault(url);

        public static void CacheSpriteUrl(string url, Sprite sprite) => SessionState.Get<PerSession>()[url] = sprite;

        sealed class PerSession : Dictionary<string, Sprite>;
    }

    Action? onAssetSetManual;

    public Image? Image { get; set; }

    /// <summary><paramref name="callback"/> is called once, when the sprite is set.</summary>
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
        if ((Image ?? Get<Image>()).OrNull() is { } image)
            image.Sprite = Asset;
        var callback = onAssetSetManual;
        onAssetSetManual = null;
        callback?.Invoke();
    }
}

/// <summary>Shows a streamed image file on a raw image, by default that of its own object.</summary>
public sealed class StreamPngToSprite : Component
{
    Action<WebRequest>? callback;
    Texture? loaded;

    public RawImage? RawImage { get; set; }

    public bool CurrentlyDownloading { get; private set; }

    public Action? OnDownloadFinish { get; set; }

    RawImage? Shown => (RawImage ?? Get<RawImage>()).OrNull();

    /// <summary>Downloads a file below the streamed files. Cancels an earlier download and removes its texture.</summary>
    public void StartDownloading(string address)
    {
        CancelDownload();
        CurrentlyDownloading = true;
        // A new delegate for each request, to recognize responses to earlier ones.
        Action<WebRequest> mine = null!;
        callback = mine = request =>
        {
            if (callback == mine && !IsDestroyed)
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
        loaded.OrNull()?.Destroy();
        loaded = null;
        if (Shown.OrNull() is { } image)
            image.Texture = null;
    }

    protected override void OnDestroy() => CancelDownload();

    void StreamingTextureLoaded(WebRequest request)
    {
        CurrentlyDownloading = false;
        if (request.Error.Length > 0 || Texture.Decode(request.Bytes, RedactedUrl.Of(request.Url)) is not { } texture)
        {
            Log.Info($"URL: {RedactedUrl.Of(request.Url)}: {request.Error}");
            Log.Error("Error streaming png to sprite");
            return;
        }
        loaded = texture;
        if (Shown.OrNull() is { } image)
            image.Texture = texture;
        OnDownloadFinish?.Invoke();
    }
}
