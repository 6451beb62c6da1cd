namespace Pavuro.Foundation;

/// <summary>
/// Downloads and uses an asset that isn't included in the game, as soon as the server's address is known. Components that request the same
/// file share one download, which stays loaded until the session ends.
/// </summary>
public abstract class StreamingAsset : Component
{
    Action<WebRequest>? onDownloadFinished;
    string lastAsked = "";

    /// <summary>The address of the asset bundles.</summary>
    public static string AssetBundleUrl => Urls.StreamingAssets + "AssetBundles/";

    /// <summary>The bundle's path below <see cref="AssetBundleUrl"/>.</summary>
    public string Url { get; set; } = "NOT SET";

    /// <summary>Called each time the asset is set.</summary>
    public event Action? OnAssetSetAction;

    // All downloads use the same delegate, so that it can be unsubscribed when the component is destroyed. Responses to outdated requests
    // are ignored.
    Action<WebRequest> DownloadCallback => onDownloadFinished ??= request =>
    {
        if (!IsDestroyed && request.Url.StartsWith(lastAsked, StringComparison.Ordinal))
            OnDownloadFinished(request);
    };

    /// <summary>Converts a stored asset name to its address: file names on the server are lower case, folder names are unchanged.</summary>
    public static string DBUrlToServerUrl(string address)
    {
        int file = Math.Max(0, address.LastIndexOf('/'));
        return address[..file] + address[file..].ToLowerInvariant();
    }

    /// <summary>The first asset of the given type in a finished download. If there is none, logs the reason and returns null.</summary>
    public static T? UnpackBundle<T>(WebRequest request) where T : class
    {
        if (request.Bundle is not { } bundle)
        {
            Log.Info("Attempt to extract bundle: " + RedactedUrl.Of(request.Url));
            Log.Error("Unable to extract asset bundle from web request.");
            return null;
        }
        var assets = bundle.LoadAll<T>();
        if (assets.Count == 0)
        {
            Log.Info("Attempt to extract bundle: " + RedactedUrl.Of(request.Url));
            Log.Error("Download failed. Asset is null after assignment. Most likely asset is of incompatible type.");
            return null;
        }
        if (assets.Count > 1)
            Log.Warning(RedactedUrl.Of(request.Url)
                + "\nThere are multiple objects in bundle. Only the first asset will be used, and the download will take longer.");
        return assets[0];
    }

    /// <summary>Like <see cref="UnpackBundle"/>, but keeps the bundle loaded for other components.</summary>
    public static T? UnpackBundle_Cached<T>(WebRequest request) where T : class
    {
        var asset = UnpackBundle<T>(request);
        if (request.Bundle is { } bundle)
            SessionState.Get<LoadedBundles>().Add(bundle);
        return asset;
    }

    /// <summary>Like <see cref="UnpackBundle"/>, but unloads the bundle except for this asset.</summary>
    public static T? UnpackBundle_NonCached<T>(WebRequest request) where T : class
    {
        var asset = UnpackBundle<T>(request);
        request.Bundle?.Unload(withAssets: false);
        return asset;
    }

    /// <summary>Downloads a bundle that is shared with all other components that request it.</summary>
    public void Download_Cached(string address) =>
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(Remember(address), DownloadCallback,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));

    /// <summary>Downloads a bundle for this component only.</summary>
    public void Download_NonCached(string address) =>
        AsyncWWWManager.WWWRequest(new AssetBundleRequest(Remember(address), DownloadCallback,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));

    /// <summary>Called when the asset is available.</summary>
    protected abstract void OnAssetSet();

    protected abstract void OnDownloadFinished(WebRequest request);

    protected void RaiseAssetSet()
    {
        OnAssetSet();
        OnAssetSetAction?.Invoke();
    }

    // Includes the question mark of the version, so that "tree" doesn't match "tree2".
    string Remember(string address)
    {
        string asked = AssetBundleUrl + address;
        lastAsked = asked + "?";
        return asked;
    }

    protected override void OnDestroy()
    {
        if (onDownloadFinished is not null)
            AsyncWWWManager.UnsubscribeWWWRequest(onDownloadFinished);
    }

    /// <summary>Unloads all streamed bundles when the session ends.</summary>
    sealed class LoadedBundles : HashSet<AssetBundle>, IDisposable
    {
        public void Dispose()
        {
            foreach (var bundle in this)
            {
                try
                {
                    bundle.Unload(withAssets: true);
                }
                catch (Exception exception)
                {
                    Log.Error("StreamingAsset bundle unload failed: " + exception.Message);
                }
            }
        }
    }
}

/// <summary>Passes the asset to a callback.</summary>
public abstract class StreamedAssetToCallback<T> : StreamingAssetT<T> where T : class
{
    public Action<T>? onAssetSet;

    protected override void OnAssetSet() => onAssetSet?.Invoke(Asset!);
}

public sealed class StreamedSpriteToCallback : StreamedAssetToCallback<Sprite>;

/// <summary>The parent of streaming components that don't belong to a particular object.</summary>
public sealed class StreamingAssetManager : Component
{
    public static StreamingAssetManager? Current => SessionState.Find<StreamingAssetManager>();

    public SceneObject Instantiate(SceneObject template) => template.Copy(Object);

    protected override void OnCreate() => SessionState.Set(this);
}
