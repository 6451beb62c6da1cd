namespace Pavuro.Foundation;

/// <summary>The sounds that builders can choose from.</summary>
public sealed class StreamedAudioClipList : Component
{
    public IReadOnlyList<StreamedAudioClipInfo> URLS { get; set; } = [];
}
