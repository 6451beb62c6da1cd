namespace Pavuro.Foundation;

public class GetRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority) : AsyncWebRequest(path, callback, priority)
{
    protected override WebRequest Create() => WebRequest.Get(path);
}

/// <summary>Requests a bundle in the version that matches this build. The bundle is cached on this machine.</summary>
public sealed class AssetBundleRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority)
    : GetRequest(path, callback, priority)
{
    protected override WebRequest Create() => CreateFor(path);

    internal static WebRequest CreateFor(string path)
    {
        var settings = PavuroSettingsContainer.Current;
        return WebRequest.GetBundle(settings.WithAssetVersion(path), settings.LocalDiscCacheAssetVersion);
    }
}
