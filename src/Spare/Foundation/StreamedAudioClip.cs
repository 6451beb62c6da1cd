namespace Pavuro.Spare;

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
