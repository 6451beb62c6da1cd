namespace Pavuro.Foundation;

/// <summary>Streams one asset of the given type when it starts.</summary>
public abstract class StreamingAssetT<T> : StreamingAsset where T : class
{
    T? asset;

    /// <summary>Whether to share the download and keep it loaded for the session.</summary>
    public bool UseCache { get; set; } = true;

    public T? Asset
    {
        get => asset;
        protected set
        {
            asset = value;
            RaiseAssetSet();
        }
    }

    /// <summary>Downloads immediately, or as soon as the server has sent the address of its files.</summary>
    public void DownloadWhenPossible()
    {
        Urls.onStreamingAssetsUrlAvailable -= DownloadWhenPossible;
        if (!Urls.StreamingAssetUrlReady)
            Urls.onStreamingAssetsUrlAvailable += DownloadWhenPossible;
        else if (UseCache)
            Download_Cached(Url);
        else
            Download_NonCached(Url);
    }

    protected override void Start()
    {
        if (Url.Length == 0)
            Log.Error("StreamedAsset is missing a reference.");
        else
            DownloadWhenPossible();
    }

    protected override void OnDownloadFinished(WebRequest request)
    {
        if (request.Error.Length == 0 && (UseCache ? UnpackBundle_Cached<T>(request) : UnpackBundle_NonCached<T>(request)) is { } unpacked)
            Asset = unpacked;
    }

    protected override void OnDestroy()
    {
        Urls.onStreamingAssetsUrlAvailable -= DownloadWhenPossible;
        base.OnDestroy();
    }
}
