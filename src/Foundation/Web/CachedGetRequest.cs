namespace Pavuro.Foundation;

/// <summary>A download that is shared by all requests for the same address in this session.</summary>
public class CachedGetRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority) : GetRequest(path, callback, priority)
{
    /// <summary>Returns true if an earlier request has the same address. That request then calls back, and this one isn't needed.</summary>
    public bool FoundInCache(AsyncWWWManager.Cache cache)
    {
        if (!cache.TryGet(path, out var earlier))
        {
            cache.Add(path, this);
            return false;
        }
        if (Callback is { } waiting)
            earlier.AddToCallback(waiting);
        return true;
    }

    /// <summary>Adds a callback, or calls it immediately if the response has already arrived.</summary>
    public void AddToCallback(Action<WebRequest> callback)
    {
        if (IsDone)
            callback(Request!);
        else
            Callback += callback;
    }
}

/// <summary>Requests a texture in the version that matches this build.</summary>
public sealed class CachedTextureRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority)
    : CachedGetRequest(path, callback, priority)
{
    protected override WebRequest Create() => WebRequest.GetTexture(PavuroSettingsContainer.Current.WithAssetVersion(path));
}

/// <inheritdoc cref="AssetBundleRequest"/>
public sealed class CachedAssetBundleRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority)
    : CachedGetRequest(path, callback, priority)
{
    protected override WebRequest Create() => AssetBundleRequest.CreateFor(path);
}
