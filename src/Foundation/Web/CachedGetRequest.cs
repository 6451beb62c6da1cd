namespace Pavuro.Foundation;

/// <summary>A download that everybody shares who asks for the same address in this session.</summary>
public class CachedGetRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority) : GetRequest(path, callback, priority)
{
    /// <summary>True when an earlier request answers this one; then it isn't needed any further.</summary>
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

    /// <summary>Called with the answer: at once when it is there already.</summary>
    public void AddToCallback(Action<WebRequest> callback)
    {
        if (IsDone)
            callback(Request!);
        else
            Callback += callback;
    }
}

/// <summary>Asks for a picture in the version that fits this build.</summary>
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
