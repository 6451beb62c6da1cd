namespace Pavuro.Foundation;

/// <summary>Loads the sound of an emitter in the world, and again when the builder changes it.</summary>
public sealed class SoundLoader
{
    string currentUrl = "", url = "";
    Action<WebRequest>? pending;

    /// <summary>The address of the sound, relative to the streamed bundles.</summary>
    public string Url
    {
        set => url = value;
    }

    /// <summary>Receives the clip.</summary>
    public AudioSource? AudioSource { get; set; }

    /// <summary>Called when the clip is loaded.</summary>
    public Action? Callback { get; set; }

    /// <summary>Loads immediately, or as soon as the server has sent the address of its files.</summary>
    public void LoadSound()
    {
        Urls.onStreamingAssetsUrlAvailable -= LoadSound;
        if (url == currentUrl)
        {
            if (AudioSource != null)
                Callback?.Invoke();
        }
        else if (Urls.StreamingAssetUrlReady)
        {
            AudioSource.OrNull()?.Stop();
            currentUrl = url;
            Download(url);
        }
        else
        {
            Urls.onStreamingAssetsUrlAvailable += LoadSound;
        }
    }

    /// <summary>Call this when the emitter is removed.</summary>
    public void Destroy()
    {
        Urls.onStreamingAssetsUrlAvailable -= LoadSound;
        Unsubscribe();
    }

    void Download(string address)
    {
        Unsubscribe();
        string wanted = StreamingAsset.DBUrlToServerUrl(StreamingAsset.AssetBundleUrl + address);
        if (address.Length == 0 || !IsBundleAddress(wanted))
        {
            Log.Warning("Could not find asset info for audio " + currentUrl);
            return;
        }
        // Each download has its own delegate, because the response to an earlier request still arrives if several emitters share that
        // download.
        Action<WebRequest> mine = null!;
        pending = mine = request =>
        {
            if (pending == mine)
                OnDownloadFinished(request);
        };
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(wanted, mine, WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    /// <summary>
    /// Builders can enter any address in their worlds. This prevents other players' clients from requesting anything except bundles.
    /// </summary>
    static bool IsBundleAddress(string url) => Uri.TryCreate(url, UriKind.Absolute, out var uri)
        && uri.AbsoluteUri.StartsWith(new Uri(StreamingAsset.AssetBundleUrl).AbsoluteUri, StringComparison.Ordinal);

    void OnDownloadFinished(WebRequest request)
    {
        pending = null;
        if (request.Error.Length > 0)
        {
            Log.Error("Failed to download, www error: " + request.Error);
            return;
        }
        if (AudioSource.OrNull() is not { } source || StreamingAsset.UnpackBundle_Cached<AudioClip>(request).OrNull() is not { } clip)
            return;
        source.Stop();
        source.Clip = clip;
        Callback?.Invoke();
    }

    void Unsubscribe()
    {
        if (pending is not null)
            AsyncWWWManager.UnsubscribeWWWRequest(pending);
        pending = null;
    }
}
