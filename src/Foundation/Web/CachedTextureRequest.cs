/*
 * Shares one texture download among requests with the same path; the version argument is appended
 * per attempt, outside the cache key.
 */
namespace Pavuro.Foundation;

/// <inheritdoc cref="TextureRequest"/>
public sealed class CachedTextureRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority) : CachedGetRequest(path, callback, priority)
{
    protected override WebRequest Create() => WebRequest.GetTexture(path + PavuroSettingsContainer.Current.UrlCacheAssetVersionArgument);
}
