using System.Numerics;

namespace Pavuro.Synth;

/// <summary>A mono sound, built up in layers. Times are seconds, pitches hertz.</summary>
/// <param name="repeats">The end leads into the beginning: what is mixed in over the end goes on at the start.</param>
sealed class Sound(double seconds, bool repeats = false)
{
    const int Rate = 44100;

    readonly float[] samples = new float[(int)(seconds * Rate)];

    public double Seconds => seconds;

    public ReadOnlySpan<float> Samples => samples;

    public static Sound Noise(double seconds, int seed, bool repeats = false)
    {
        var random = new Random(seed);
        return new Sound(seconds, repeats).Each((_, _) => random.NextSingle() * 2 - 1);
    }

    /// <summary>A tone whose pitch may glide, with its overtones' loudness.</summary>
    public static Sound Tone(double seconds, Func<double, double> hertz, params double[] overtones)
    {
        double phase = 0;
        return new Sound(seconds).Each((t, _) =>
        {
            phase += hertz(t) / Rate;
            var sum = Math.Sin(phase * Math.Tau);
            for (var i = 0; i < overtones.Length; i++)
                sum += overtones[i] * Math.Sin(phase * Math.Tau * (i + 2));
            return sum;
        });
    }

    /// <summary>A body that was struck and rings out in several pitches at once.</summary>
    public static Sound Ringing(double seconds, params (double Hertz, double Decay, double Loudness)[] modes) =>
        new Sound(seconds).Each((t, _) =>
        {
            double sum = 0;
            foreach (var (hertz, decay, loudness) in modes)
                if (hertz < Rate / 2.5)
                    sum += loudness * Math.Sin(t * hertz * Math.Tau) * Math.Exp(-t / decay);
            return sum;
        });

    public Sound Each(Func<double, float, double> change)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (float)change(i / (double)Rate, samples[i]);
        return this;
    }

    public Sound Times(Func<double, double> loudness) => Each((t, was) => was * loudness(t));

    /// <summary>As loud as can be.</summary>
    public Sound ToPeak()
    {
        float peak = samples.Max(Math.Abs);
        return Times(_ => 1 / peak);
    }

    /// <summary>Sets in over the attack and then dies away: after each decay a third is left.</summary>
    public Sound Fade(double attack, double decay) =>
        Times(t => t < attack ? t / attack : Math.Exp(-(t - attack) / decay));

    public Sound Mix(Sound other, double at = 0, double loudness = 1)
    {
        var start = (int)(at * Rate);
        for (var i = 0; i < other.samples.Length; i++)
            if (repeats)
                samples[(start + i) % samples.Length] += (float)(other.samples[i] * loudness);
            else if (start + i < samples.Length)
                samples[start + i] += (float)(other.samples[i] * loudness);
        return this;
    }

    public Sound Low(double hertz) => Filter(_ => hertz, 0.7, (low, _, _) => low);

    public Sound Low(Func<double, double> hertz) => Filter(hertz, 0.7, (low, _, _) => low);

    public Sound High(double hertz) => Filter(_ => hertz, 0.7, (_, _, high) => high);

    /// <summary>Keeps what lies around a pitch; the sharper, the more it whistles.</summary>
    public Sound Band(double hertz, double sharpness = 1) => Band(_ => hertz, sharpness);

    public Sound Band(Func<double, double> hertz, double sharpness = 1) => Filter(hertz, sharpness, (_, band, _) => band / sharpness);

    /// <summary>Pushes it against a soft ceiling, which makes it fuller and rougher.</summary>
    public Sound Drive(double strength) => Each((_, was) => Math.Tanh(was * strength));

    /// <summary>Puts the sound into a room of stone.</summary>
    public Sound Room(double amount, double size = 1) => Mix(Echoes(size), 0, amount);

    /// <summary>What a room of stone answers.</summary>
    public Sound Echoes(double size = 1)
    {
        var wet = new Sound(seconds, repeats);
        foreach (var delay in (double[])[0.0297, 0.0371, 0.0411, 0.0437])
        {
            var echo = new float[(int)(delay * size * Rate)];
            float dull = 0;
            // What repeats has been sounding for ever: the first round only fills the room.
            for (var round = repeats ? 0 : 1; round < 2; round++)
                for (var i = 0; i < samples.Length; i++)
                {
                    ref var back = ref echo[(i + round * samples.Length) % echo.Length];
                    dull += (back - dull) * 0.45f;
                    if (round == 1)
                        wet.samples[i] += back / 4;
                    back = samples[i] + dull * 0.78f;
                }
        }
        return wet;
    }

    /// <summary>Smears each sound over many small ones, as rough walls do: a knock in a room then rushes and doesn't rattle.</summary>
    public Sound Smear(params double[] delays)
    {
        const float Strength = 0.6f;
        foreach (var delay in delays)
        {
            var late = new float[(int)(delay * Rate)];
            for (var round = repeats ? 0 : 1; round < 2; round++)
                for (var i = 0; i < samples.Length; i++)
                {
                    ref var back = ref late[(i + round * samples.Length) % late.Length];
                    var now = samples[i] + Strength * back;
                    if (round == 1)
                        samples[i] = back - Strength * now;
                    back = now;
                }
        }
        return this;
    }

    /// <summary>
    /// The samples at another rate. It has to make a whole number of them, as every rate does in a hundredth of a second.
    /// </summary>
    public float[] At(int rate)
    {
        const int Reach = 24;
        int common = (int)BigInteger.GreatestCommonDivisor(Rate, rate), up = rate / common, down = Rate / common;
        // For each place between two samples, how much the ones around it count.
        var weights = new float[up][];
        for (var phase = 0; phase < up; phase++)
            weights[phase] = [.. Enumerable.Range(1 - Reach, 2 * Reach).Select(i =>
            {
                var x = i - phase / (double)up;
                return (float)((x == 0 ? 1 : Math.Sin(Math.PI * x) / (Math.PI * x)) * Math.Pow(Math.Cos(Math.PI * x / (2 * Reach)), 2));
            })];
        var result = new float[(long)samples.Length * up / down];
        for (var i = 0; i < result.Length; i++)
        {
            var place = (long)i * down;
            var (first, weight) = ((int)(place / up) + 1 - Reach, weights[place % up]);
            float sum = 0;
            for (var k = 0; k < weight.Length; k++)
                sum += weight[k] * samples[(first + k + samples.Length) % samples.Length];
            result[i] = sum;
        }
        return result;
    }

    /// <summary>Writes a 16-bit WAV file.</summary>
    /// <param name="loudness">
    /// Level of its loudest twentieth of a second, of a loop as a whole, so that sounds of one kind are equally loud.
    /// </param>
    public void Save(string path, double loudness)
    {
        // Long sounds carry little treble and would take most of the space.
        var length = repeats ? samples.Length : Audible();
        var step = length > 0.4 * Rate ? 2 : 1;
        if (step == 2)
            Low(9000);
        High(25);
        var gain = (float)(loudness / Math.Max(Loudest(), 1e-9));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new BinaryWriter(File.Create(path));
        var count = length / step;
        file.Write("RIFF"u8);
        file.Write(36 + count * 2);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)1);
        file.Write(Rate / step);
        file.Write(Rate / step * 2);
        file.Write((short)2);
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(count * 2);
        for (var i = 0; i < count; i++)
        {
            var value = samples[i * step] * gain;
            // Peaks bend below the ceiling; a single sound ends in silence.
            if (Math.Abs(value) > 0.6f)
                value = MathF.CopySign(0.6f + 0.32f * MathF.Tanh((Math.Abs(value) - 0.6f) / 0.32f), value);
            if (!repeats)
                value *= Math.Min(1, (count - 1 - i) / (0.2f * count));
            file.Write((short)(value * short.MaxValue));
        }
    }

    /// <summary>Length up to where it has died away.</summary>
    int Audible()
    {
        var threshold = samples.Max(Math.Abs) / 200;
        return Array.FindLastIndex(samples, sample => Math.Abs(sample) > threshold) + 1;
    }

    double Loudest()
    {
        var window = repeats ? samples.Length : Math.Min(Rate / 20, samples.Length);
        double sum = 0, loudest = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            sum += samples[i] * samples[i] - (i >= window ? samples[i - window] * samples[i - window] : 0);
            loudest = Math.Max(loudest, sum);
        }
        return Math.Sqrt(loudest / window);
    }

    Sound Filter(Func<double, double> hertz, double sharpness, Func<double, double, double, double> output)
    {
        double low = 0, band = 0;
        for (var round = repeats ? 0 : 1; round < 2; round++)
            for (var i = 0; i < samples.Length; i++)
            {
                // A state-variable filter, solved so that it stays stable up to the highest pitch.
                var g = Math.Tan(Math.PI * Math.Min(hertz(i / (double)Rate), Rate * 0.45) / Rate);
                var high = (samples[i] - low - (1 / sharpness + g) * band) / (1 + g / sharpness + g * g);
                var middle = band + g * high;
                var bottom = low + g * middle;
                (band, low) = (middle + g * high, bottom + g * middle);
                if (round == 1)
                    samples[i] = (float)output(bottom, middle, high);
            }
        return this;
    }
}
