namespace Pavuro.Engine;

/// <summary>A sound: 16-bit samples with interleaved channels. Long sounds stay compressed and are decoded during playback.</summary>
public sealed class AudioClip : Asset
{
    int channels, frequency, sampleCount;
    short[] samples;
    OpusFile? packed;

    /// <summary>Loads the sound on first access.</summary>
    volatile Func<AudioClip>? read;

    public AudioClip(int channels, int frequency, short[] samples) =>
        (this.channels, this.frequency, this.samples, sampleCount) = (channels, frequency, samples, samples.Length / channels);

    internal AudioClip(Func<AudioClip> read) => (this.read, samples) = (read, []);

    AudioClip(OpusFile packed) : this(packed.Channels, OpusFile.Frequency, []) => (this.packed, sampleCount) = (packed, packed.SampleCount);

    /// <summary>1 or 2.</summary>
    public int Channels => Read().channels;

    /// <summary>Samples per second.</summary>
    public int Frequency => Read().frequency;

    /// <summary>Empty for compressed sounds.</summary>
    public short[] Samples => Read().samples;

    internal OpusFile? Packed => Read().packed;

    /// <summary>The number of samples in each channel.</summary>
    public int SampleCount => Read().sampleCount;

    /// <summary>In seconds.</summary>
    public float Length => (float)SampleCount / Frequency;

    /// <summary>
    /// Reads a .wav file, or an .opus file, which stays compressed. Returns null for other types, and throws
    /// <see cref="InvalidDataException"/> if the file is damaged.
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
