namespace Pavuro.Engine;

/// <summary>
/// A sound: 16-bit samples, the channels' values side by side. Long ones stay packed and are unpacked while they are played.
/// </summary>
public sealed class AudioClip : Asset
{
    int channels, frequency, sampleCount;
    short[] samples;
    OpusFile? packed;

    /// <summary>Reads the sound as soon as somebody asks for anything of it.</summary>
    volatile Func<AudioClip>? read;

    public AudioClip(int channels, int frequency, short[] samples) =>
        (this.channels, this.frequency, this.samples, sampleCount) = (channels, frequency, samples, samples.Length / channels);

    internal AudioClip(Func<AudioClip> read) => (this.read, samples) = (read, []);

    AudioClip(OpusFile packed) : this(packed.Channels, OpusFile.Frequency, []) => (this.packed, sampleCount) = (packed, packed.SampleCount);

    /// <summary>1 or 2.</summary>
    public int Channels => Read().channels;

    /// <summary>Samples a second.</summary>
    public int Frequency => Read().frequency;

    /// <summary>None of a packed sound.</summary>
    public short[] Samples => Read().samples;

    internal OpusFile? Packed => Read().packed;

    /// <summary>Samples in one channel.</summary>
    public int SampleCount => Read().sampleCount;

    /// <summary>Seconds.</summary>
    public float Length => (float)SampleCount / Frequency;

    /// <summary>
    /// A .wav file's sound, or an .opus file's, which stays packed. Null when the bytes are something else; throws
    /// <see cref="InvalidDataException"/> when they are damaged.
    /// </summary>
    public static AudioClip? Read(ReadOnlySpan<byte> file) =>
        file.StartsWith("RIFF"u8) ? WaveFile.Read(file) : file.StartsWith("OggS"u8) ? new(OpusFile.Read(file)) : null;

    AudioClip Read()
    {
        if (read is not { } open)
            return this;
        lock (open)
        {
            if (read is null)
                return this;
            var sound = open();
            (channels, frequency, samples, sampleCount, packed) =
                (sound.channels, sound.frequency, sound.samples, sound.sampleCount, sound.packed);
            read = null;
        }
        return this;
    }

    private protected override void Released() => Audio.Forget(this);
}
