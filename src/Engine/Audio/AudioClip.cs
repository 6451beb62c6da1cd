namespace Pavuro.Engine;

/// <summary>
/// A sound: 16-bit samples, the channels' values side by side. Long ones stay packed and are unpacked while they are played.
/// </summary>
public sealed class AudioClip(int channels, int frequency, short[] samples) : Asset
{
    AudioClip(OpusFile packed) : this(packed.Channels, OpusFile.Frequency, []) => (Packed, SampleCount) = (packed, packed.SampleCount);

    /// <summary>1 or 2.</summary>
    public int Channels { get; } = channels;

    /// <summary>Samples a second.</summary>
    public int Frequency { get; } = frequency;

    /// <summary>None of a packed sound.</summary>
    public short[] Samples { get; } = samples;

    internal OpusFile? Packed { get; }

    /// <summary>Samples in one channel.</summary>
    public int SampleCount { get; } = samples.Length / channels;

    /// <summary>Seconds.</summary>
    public float Length => (float)SampleCount / Frequency;

    /// <summary>
    /// A .wav file's sound, or an .opus file's, which stays packed. Null when the bytes are something else; throws
    /// <see cref="InvalidDataException"/> when they are damaged.
    /// </summary>
    public static AudioClip? Read(ReadOnlySpan<byte> file) =>
        file.StartsWith("RIFF"u8) ? WaveFile.Read(file) : file.StartsWith("OggS"u8) ? new(OpusFile.Read(file)) : null;

    private protected override void Released() => Audio.Forget(this);
}
