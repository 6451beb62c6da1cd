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
