namespace Pavuro.Foundation;

/// <summary>Fetches the sound of an emitter in the world, and another one when the builder changes it.</summary>
public sealed class SoundLoader
{
    string currentUrl = "", url = "";
    Action<WebRequest>? pending;

    /// <summary>The wanted sound, below the streamed bundles.</summary>
    public string Url
    {
        set => url = value;
    }

    /// <summary>Gets the clip.</summary>
    public AudioSource? AudioSource { get; set; }

    /// <summary>The clip is there.</summary>
    public Action? Callback { get; set; }

    /// <summary>At once, or as soon as the server has told where its files are.</summary>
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
            AudioSource.OrNone()?.Stop();
            currentUrl = url;
            Download(url);
        }
        else
        {
            Urls.onStreamingAssetsUrlAvailable += LoadSound;
        }
    }

    /// <summary>The emitter goes.</summary>
    public void Destroy()
    {
        Urls.onStreamingAssetsUrlAvailable -= LoadSound;
        Unsubscribe();
    }

    void Download(string address)
    {
        Unsubscribe();
        string wanted = StreamingAsset.DBUrlToServerUrl(StreamingAsset.AssetBundleUrl + address);
        if (address.Length == 0 || !LiesAmongBundles(wanted))
        {
            Log.Warning("Could not find asset info for audio " + currentUrl);
            return;
        }
        // A new one each time: where several emitters share a download, the answer to an earlier wish still comes.
        Action<WebRequest> mine = null!;
        pending = mine = request =>
        {
            if (pending == mine)
                OnDownloadFinished(request);
        };
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(wanted, mine, WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    /// <summary>Builders write addresses into their worlds. They must not have other players ask the server for anything else.</summary>
    static bool LiesAmongBundles(string url) => Uri.TryCreate(url, UriKind.Absolute, out var uri)
        && uri.AbsoluteUri.StartsWith(new Uri(StreamingAsset.AssetBundleUrl).AbsoluteUri, StringComparison.Ordinal);

    void OnDownloadFinished(WebRequest request)
    {
        pending = null;
        if (request.Error.Length > 0)
        {
            Log.Error("Failed to download, www error: " + request.Error);
            return;
        }
        if (AudioSource.OrNone() is not { } source || StreamingAsset.UnpackBundle_Cached<AudioClip>(request).OrNone() is not { } clip)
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
