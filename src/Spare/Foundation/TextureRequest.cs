namespace Pavuro.Spare;

/// <summary>Asks for a picture in the version that fits this build.</summary>
public sealed class TextureRequest(string path, Action<WebRequest>? callback, WWWRequestPriority priority)
    : GetRequest(path, callback, priority)
{
    protected override WebRequest Create() => WebRequest.GetTexture(PavuroSettingsContainer.Current.WithAssetVersion(path));
}
