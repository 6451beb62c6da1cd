namespace Pavuro.Foundation;

/// <summary>
/// Fetches something that didn't come with the game as soon as it is known from where, and puts it to use. All who ask for the same
/// file share one download, which stays loaded until the session ends.
/// </summary>
public abstract class StreamingAsset : Component
{
    Action<WebRequest>? onDownloadFinished;
    string lastAsked = "";

    /// <summary>Where the bundles lie.</summary>
    public static string AssetBundleUrl => Urls.StreamingAssets + "AssetBundles/";

    /// <summary>The bundle's place below <see cref="AssetBundleUrl"/>.</summary>
    public string Url { get; set; } = "NOT SET";

    /// <summary>Each time the asset is set.</summary>
    public event Action? OnAssetSetAction;

    // One delegate for all downloads, so that it can be found again when the component goes. An answer that was overtaken by
    // another question is nobody's any more.
    Action<WebRequest> DownloadCallback => onDownloadFinished ??= request =>
    {
        if (!IsGone && request.Url.StartsWith(lastAsked, StringComparison.Ordinal))
            OnDownloadFinished(request);
    };

    /// <summary>
    /// The address of an asset by its stored name: files on the server are written in small letters, folders as they are.
    /// </summary>
    public static string DBUrlToServerUrl(string address)
    {
        int file = Math.Max(0, address.LastIndexOf('/'));
        return address[..file] + address[file..].ToLowerInvariant();
    }

    /// <summary>The first asset of a kind in a finished download; null, with the reason in the log, when there is none.</summary>
    public static T? UnpackBundle<T>(WebRequest request) where T : class
    {
        if (request.Bundle is not { } bundle)
        {
            Log.Info("Attempt to extract bundle: " + LoggedAddress.Of(request.Url));
            Log.Error("Unable to extract asset bundle from web request.");
            return null;
        }
        var assets = bundle.LoadAll<T>();
        if (assets.Count == 0)
        {
            Log.Info("Attempt to extract bundle: " + LoggedAddress.Of(request.Url));
            Log.Error("Download failed. Asset is null after assignment. Most likely asset is of incompatible type.");
            return null;
        }
        if (assets.Count > 1)
            Log.Warning(LoggedAddress.Of(request.Url)
                + "\nThere are multiple objects in bundle. Only the first asset will be used, and the download will take longer.");
        return assets[0];
    }

    /// <summary>As <see cref="UnpackBundle"/>; the bundle stays loaded for others.</summary>
    public static T? UnpackBundle_Cached<T>(WebRequest request) where T : class
    {
        var asset = UnpackBundle<T>(request);
        if (request.Bundle is { } bundle)
            SessionState.Get<LoadedBundles>().Add(bundle);
        return asset;
    }

    /// <summary>As <see cref="UnpackBundle"/>; of the bundle only this asset is kept.</summary>
    public static T? UnpackBundle_NonCached<T>(WebRequest request) where T : class
    {
        var asset = UnpackBundle<T>(request);
        request.Bundle?.Unload(withAssets: false);
        return asset;
    }

    /// <summary>Fetches a bundle together with all others who want it.</summary>
    public void Download_Cached(string address) =>
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(Remember(address), DownloadCallback,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));

    /// <summary>Fetches a bundle for this component alone.</summary>
    public void Download_NonCached(string address) =>
        AsyncWWWManager.WWWRequest(new AssetBundleRequest(Remember(address), DownloadCallback,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));

    /// <summary>Puts the asset to use.</summary>
    protected abstract void OnAssetSet();

    protected abstract void OnDownloadFinished(WebRequest request);

    protected void RaiseAssetSet()
    {
        OnAssetSet();
        OnAssetSetAction?.Invoke();
    }

    // With the version's question mark, lest "tree" be taken for "tree2".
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

    /// <summary>Everything that a session has streamed goes with it.</summary>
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

/// <summary>Hands the asset to whoever made the component.</summary>
public abstract class StreamedAssetToCallback<T> : StreamingAssetT<T> where T : class
{
    public Action<T>? onAssetSet;

    protected override void OnAssetSet() => onAssetSet?.Invoke(Asset!);
}

public sealed class StreamedSpriteToCallback : StreamedAssetToCallback<Sprite>;

/// <summary>The place for streaming components that belong to no single thing in the world.</summary>
public sealed class StreamingAssetManager : Component
{
    public static StreamingAssetManager? Current => SessionState.Find<StreamingAssetManager>();

    public SceneObject Instantiate(SceneObject template) => template.Copy(Object);

    protected override void OnCreate() => SessionState.Set(this);
}
