using System.Globalization;

namespace Pavuro.Engine;

/// <summary>
/// Writes the sound of a card in memory into a wave file, frame by frame: 44,100 float samples per second and channel. A text file next to
/// it lists the start, end and maximum volume of each sound, in the format that audio editors import as labels.
/// </summary>
sealed class SoundRecorder : IDisposable
{
    internal const int Frequency = 44100;

    const int Header = 44, BytesPerSample = 8;

    readonly BinaryWriter file;
    readonly StreamWriter labels;
    readonly Dictionary<Playback, (double Start, float Gain, float Side)> heard = [];
    float[] samples = [];
    double now, rest;

    internal SoundRecorder(string path)
    {
        file = new(File.Create(path));
        labels = new(Path.ChangeExtension(path, ".txt"));
        WriteHeader();
    }

    internal void Write(SoundCard card, List<Playback> playing, double seconds)
    {
        foreach (var playback in playing)
            if (!heard.TryGetValue(playback, out var known) || playback.Gain > known.Gain)
                heard[playback] = (known.Gain > 0 ? known.Start : now, playback.Gain, playback.Direction.X);

        rest += seconds * Frequency;
        int length = (int)rest * 2;
        rest -= length / 2;
        now += seconds;
        if (samples.Length < length)
            samples = new float[length];
        card.Render(samples.AsSpan(0, length));
        foreach (float sample in samples.AsSpan(0, length))
            file.Write(sample);
    }

    public void Dispose()
    {
        foreach (var playback in heard.Keys)
            Label(playback);
        labels.Dispose();
        // Write the header again, because the length is only known now.
        file.Seek(0, SeekOrigin.Begin);
        WriteHeader();
        file.Dispose();
    }

    /// <summary>Writes the label of a sound that has ended.</summary>
    internal void Label(Playback playback)
    {
        if (!heard.Remove(playback, out var known))
            return;
        labels.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{known.Start:0.000}\t{now:0.000}\t{playback.Clip.Name} {known.Gain:0.00}, "
            + $"side {known.Side:0.0} ({playback.Source.Object.Name})"));
    }

    void WriteHeader()
    {
        int size = (int)Math.Max(0, file.BaseStream.Length - Header);
        file.Write("RIFF"u8);
        file.Write(Header - 8 + size);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)3);
        file.Write((short)2);
        file.Write(Frequency);
        file.Write(Frequency * BytesPerSample);
        file.Write((short)BytesPerSample);
        file.Write((short)32);
        file.Write("data"u8);
        file.Write(size);
    }
}
