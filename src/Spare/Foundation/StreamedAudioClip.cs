namespace Pavuro.Spare;

/// <summary>Passes a streamed sound to a receiver.</summary>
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

/// <summary>
/// Sets the streamed sound of an audio source, by default that of its own object. Plays it if it should already be playing.
/// </summary>
public sealed class StreamedAudioClipToAudioSource : StreamingAssetT<AudioClip>
{
    public AudioSource? AudioSource { get; set; }

    protected override void OnAssetSet()
    {
        if ((AudioSource ?? Get<AudioSource>()).OrNull() is not { } source)
            return;
        bool plays = source.Loop && source.IsPlaying || source.PlaysOnStart && source.Clip == null;
        source.Stop();
        source.Clip = Asset;
        if (plays)
            source.Play();
    }
}
