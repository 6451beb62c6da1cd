namespace Pavuro.Foundation;

/// <summary>A sound that builders can choose.</summary>
/// <param name="Url">The path below the streamed bundles.</param>
public sealed record StreamedAudioClipInfo(string Url, string Name, string Category);

public sealed class StreamedAudioClipList : Component
{
    public IReadOnlyList<StreamedAudioClipInfo> URLS { get; set; } = [];
}
