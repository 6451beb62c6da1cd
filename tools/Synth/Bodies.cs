namespace Pavuro.Synth;

/// <summary>Objects that sound when they are hit, shaken or poured.</summary>
static class Bodies
{
    // Frequencies of the overtones of a struck object, relative to the lowest one.
    static readonly double[] wood = [1, 2.57, 4.95, 7.4], stone = [1, 1.83, 3.2, 4.9, 7.1], metal = [1, 2.76, 5.4, 8.93, 13.3],
        bars = [1, 3.98, 9.6], glass = [1, 2.32, 4.25, 6.63, 9.4];

    public static Sound Wood(double hertz, double ring = 0.06, double click = 0.5) => Struck(wood, hertz, ring, click, 3200);

    public static Sound Stone(double hertz, double ring = 0.022, double click = 1) => Struck(stone, hertz, ring, click, 5200);

    public static Sound Metal(double hertz, double ring = 0.35, double click = 0.3) => Struck(metal, hertz, ring, click, 6500);

    public static Sound Glass(double hertz, double ring = 0.3, double click = 0.15) => Struck(glass, hertz, ring, click, 8000);

    /// <summary>A tuned wooden bar: the game's own instrument for all melodies.</summary>
    public static Sound Note(double hertz, double ring = 0.22) => Struck(bars, hertz, ring, 0.12, 2600);

    /// <summary>Notes one after another, in semitones above middle C.</summary>
    public static Sound Melody(double beat, params int[] steps)
    {
        var melody = new Sound(beat * steps.Length + 0.55);
        for (var i = 0; i < steps.Length; i++)
            melody.Mix(Note(Pitch(steps[i])), i * beat, 0.8 + 0.2 * i / steps.Length);
        return melody;
    }

    public static double Pitch(double step) => 261.63 * Math.Pow(2, step / 12);

    /// <summary>A short burst of air or grains.</summary>
    public static Sound Puff(double seconds, double hertz, double sharpness = 0.8, double attack = 0.004, int seed = 1) =>
        Sound.Noise(seconds, seed).Band(hertz, sharpness).Fade(attack, seconds / 4.5);

    /// <summary>The sound of something that flies past: volume and pitch rise and fall.</summary>
    public static Sound Swish(double seconds, double from, double to, int seed = 2, double sharpness = 2) =>
        Sound.Noise(seconds, seed).Band(t => from + (to - from) * Math.Sin(Math.PI * Math.Min(1, t / seconds)), sharpness)
            .Times(t => Math.Pow(Math.Sin(Math.PI * Math.Min(1, t / seconds)), 2));

    /// <summary>A tone that glides from one pitch to another and fades out.</summary>
    public static Sound Glide(double seconds, double from, double to, params double[] overtones) =>
        Sound.Tone(seconds, t => from * Math.Pow(to / from, t / seconds), overtones).Fade(0.004, seconds / 3.5);

    /// <summary>An air bubble in water. Small bubbles are high, and the pitch rises near the surface.</summary>
    public static Sound Bubble(double hertz, double seconds = 0.09) =>
        Sound.Tone(seconds, t => hertz * (1 + 1.1 * t / seconds)).Fade(0.003, seconds / 4);

    /// <summary>Many small sounds at random times.</summary>
    public static Sound Scatter(this Sound on, int count, int seed, Func<Random, Sound> one, double until = 1)
    {
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
            on.Mix(one(random), random.NextDouble() * on.Seconds * until, Math.Pow(random.NextDouble(), 2) + 0.1);
        return on;
    }

    static Sound Struck(double[] overtones, double hertz, double ring, double click, double clickHertz)
    {
        var modes = overtones.Select((ratio, i) => (hertz * ratio, ring / Math.Sqrt(ratio), 1 / (1 + i * 1.2))).ToArray();
        return Sound.Ringing(ring * 6 + 0.02, modes).Times(t => Math.Min(1, t / 0.0008))
            // The hit itself, and the vibration of the whole object.
            .Mix(Sound.Noise(0.02, (int)hertz).Low(clickHertz).Fade(0.0005, 0.003), 0, click)
            .Mix(Sound.Noise(ring * 3, (int)hertz + 1).Band(hertz * 1.6, 2.5).Fade(0.0008, ring * 0.5), 0, click * 2);
    }
}
