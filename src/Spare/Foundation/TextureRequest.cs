namespace Pavuro.Spare;

/// <summary>Requests an image in the version for this build.</summary>
public sealed class TextureRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority)
    : GetRequest(path, callback, priority)
{
    protected override WebRequest Create() => WebRequest.GetTexture(PavuroSettingsContainer.Current.WithAssetVersion(path));
}
