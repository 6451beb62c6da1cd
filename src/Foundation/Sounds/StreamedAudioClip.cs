namespace Pavuro.Foundation;

/// <summary>Hands a streamed sound to whoever waits for it.</summary>
public sealed class StreamedAudioClip : StreamingAssetT<AudioClip>
{
    IReceiver? receiver;

    public interface IReceiver
    {
        void OnAudioReceived(AudioClip clip);
    }

    public void Initialize(IReceiver receiver) => this.receiver = receiver;

    protected override void OnAssetSet() => receiver?.OnAudioReceived(Asset!);
}

/// <summary>A sound that builders can choose.</summary>
/// <param name="Url">Its place below the streamed bundles.</param>
public sealed record StreamedAudioClipInfo(string Url, string Name, string Category);

/// <summary>The sounds that builders can choose from.</summary>
public sealed class StreamedAudioClipList : Component
{
    public IReadOnlyList<StreamedAudioClipInfo> URLS { get; set; } = [];
}

/// <summary>Gives a source its streamed sound: its own object's unless another is set. What should be heard by now starts.</summary>
public sealed class StreamedAudioClipToAudioSource : StreamingAssetT<AudioClip>
{
    public AudioSource? AudioSource { get; set; }

    protected override void OnAssetSet()
    {
        if ((AudioSource ?? Get<AudioSource>()).OrNone() is not { } source)
            return;
        bool plays = source.Loop && source.IsPlaying || source.PlaysOnStart && source.Clip == null;
        source.Stop();
        source.Clip = Asset;
        if (plays)
            source.Play();
    }
}
