namespace Pavuro.Foundation;

/// <summary>A sound that builders can choose.</summary>
/// <param name="Url">Its place below the streamed bundles.</param>
public sealed record StreamedAudioClipInfo(string Url, string Name, string Category);

/// <summary>The sounds that builders can choose from.</summary>
public sealed class StreamedAudioClipList : Component
{
    public IReadOnlyList<StreamedAudioClipInfo> URLS { get; set; } = [];
}
