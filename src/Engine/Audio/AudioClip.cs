namespace Pavuro.Engine;

/// <summary>A sound: 16-bit samples, the channels' values side by side.</summary>
public sealed class AudioClip(int channels, int frequency, short[] samples) : Asset
{
    /// <summary>1 or 2.</summary>
    public int Channels { get; } = channels;

    /// <summary>Samples a second.</summary>
    public int Frequency { get; } = frequency;

    public short[] Samples { get; } = samples;

    /// <summary>Samples in one channel.</summary>
    public int SampleCount => Samples.Length / Channels;

    /// <summary>Seconds.</summary>
    public float Length => (float)SampleCount / Frequency;

    private protected override void Released() => Audio.Forget(this);
}
