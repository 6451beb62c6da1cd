/*
 * Shares one bundle download among requests with the same path, to which CreateFor applies the
 * asset version.
 */
namespace Pavuro.Foundation;

/// <inheritdoc cref="AssetBundleRequest"/>
public sealed class CachedAssetBundleRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority) : CachedGetRequest(path, callback, priority)
{
    protected override WebRequest Create() => AssetBundleRequest.CreateFor(path);
}
