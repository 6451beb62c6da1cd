using System.Numerics;

namespace Pavuro.Synth;

/// <summary>A mono sound, built in layers. Times are in seconds, pitches in hertz.</summary>
/// <param name="repeats">Whether this is a seamless loop: layers that exceed the end continue at the start.</param>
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

    /// <summary>A tone whose pitch may glide, with the volumes of its overtones.</summary>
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

    /// <summary>A struck object that rings at several pitches at the same time.</summary>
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

    /// <summary>Normalizes to the maximum volume.</summary>
    public Sound ToPeak()
    {
        float peak = samples.Max(Math.Abs);
        return Times(_ => 1 / peak);
    }

    /// <summary>Fades in over the attack, then decays to about a third in each decay time.</summary>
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

    /// <summary>A band-pass filter. Higher sharpness makes the sound whistle more.</summary>
    public Sound Band(double hertz, double sharpness = 1) => Band(_ => hertz, sharpness);

    public Sound Band(Func<double, double> hertz, double sharpness = 1) => Filter(hertz, sharpness, (_, band, _) => band / sharpness);

    /// <summary>Soft clipping, which makes the sound fuller and rougher.</summary>
    public Sound Drive(double strength) => Each((_, was) => Math.Tanh(was * strength));

    /// <summary>Adds reverb as in a stone room.</summary>
    public Sound Room(double amount, double size = 1) => Mix(Echoes(size), 0, amount);

    /// <summary>Only the reverb of a stone room.</summary>
    public Sound Echoes(double size = 1)
    {
        var wet = new Sound(seconds, repeats);
        foreach (var delay in (double[])[0.0297, 0.0371, 0.0411, 0.0437])
        {
            var echo = new float[(int)(delay * size * Rate)];
            float dull = 0;
            // Loops need two rounds, because the reverb of the end must already sound at the start.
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

    /// <summary>Diffuses the sound into many small echoes, as rough walls do. Otherwise the reverb of a knock would rattle.</summary>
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
    /// Resamples to another rate. The number of samples has to be an integer, as it is for every common rate in a hundredth of a second.
    /// </summary>
    public float[] At(int rate)
    {
        const int Reach = 24;
        int common = (int)BigInteger.GreatestCommonDivisor(Rate, rate), up = rate / common, down = Rate / common;
        // The weights of the surrounding samples, for each position between two samples.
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
    /// Loudness of the loudest 50 milliseconds, or of a whole loop, so that sounds of one kind are equally loud.
    /// </param>
    public void Save(string path, double loudness)
    {
        // Long sounds have little treble, and would take most of the space.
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
            // Soft clipping below the maximum. Sounds that aren't loops end in silence.
            if (Math.Abs(value) > 0.6f)
                value = MathF.CopySign(0.6f + 0.32f * MathF.Tanh((Math.Abs(value) - 0.6f) / 0.32f), value);
            if (!repeats)
                value *= Math.Min(1, (count - 1 - i) / (0.2f * count));
            file.Write((short)(value * short.MaxValue));
        }
    }

    /// <summary>Length until the sound has faded out.</summary>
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
