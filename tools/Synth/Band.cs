using static System.Math;
using static Pavuro.Synth.Bodies;

namespace Pavuro.Synth;

/// <summary>Plays scores. Contains the instruments and their positions.</summary>
static class Band
{
    /// <summary>Returns the sound of a looping piece for each ear.</summary>
    public static (Sound Left, Sound Right) Play(Score score)
    {
        // Every common sample rate has an integer number of samples per hundredth of a second.
        double seconds = Round(score.Seconds + score.Rest, 2);
        var (left, right, room) = (new Sound(seconds, repeats: true), new Sound(seconds, repeats: true), new Sound(seconds, repeats: true));
        foreach (var (sound, side, at, loudness) in Perform(score))
        {
            double angle = (1 + side) * PI / 4;
            left.Mix(sound, at, loudness * Cos(angle) * Sqrt(2));
            right.Mix(sound, at, loudness * Sin(angle) * Sqrt(2));
            room.Mix(sound, at, loudness * score.Room);
        }
        room.High(120).Smear(0.0127, 0.0083, 0.0046, 0.0021);
        double gain = score.Loudness / Sqrt((Power(left.Mix(room.Echoes(1.5))) + Power(right.Mix(room.Echoes(1.57)))) / 2 / score.Seconds);
        return (left.High(25).Times(_ => gain), right.High(25).Times(_ => gain));
    }

    /// <summary>A short call that plays once, in the center.</summary>
    public static Sound PlayOnce(Score score)
    {
        var call = new Sound(score.Seconds);
        foreach (var (sound, _, at, loudness) in Perform(score))
            call.Mix(sound, at, loudness);
        return call.Room(score.Room, 1.5);
    }

    static double Power(Sound sound)
    {
        double sum = 0;
        foreach (float sample in sound.Samples)
            sum += sample * sample;
        return sum * sound.Seconds / sound.Samples.Length;
    }

    /// <summary>Returns each sound with side, time and volume. These vary slightly, because people don't play like machines.</summary>
    static IEnumerable<(Sound Sound, double Side, double At, double Loudness)> Perform(Score score)
    {
        const int Takes = 4;
        const double Held = 0.94, Loose = 0.05, Late = 0.006, Strings = 0.016;
        var random = new Random(1);
        var made = new Dictionary<(string, int, double, int), Sound>();
        Note last = default;
        int strings = 0;
        foreach (var note in score.Notes)
        {
            strings = note.Instrument == "uke" && note.Start == last.Start ? strings + 1 : 0;
            last = note;
            double length = Round((score.TimeOf(note.Start + note.Length) - score.TimeOf(note.Start)) * Held, 3);
            // Noisy instruments sound different each time.
            int take = note.Instrument is "h" or "s" or "f" ? random.Next(Takes) : 0;
            if (!made.TryGetValue((note.Instrument, note.Pitch, length, take), out var sound))
                made.Add((note.Instrument, note.Pitch, length, take), sound = Make(note.Instrument, Pitch(note.Pitch),
                    length, take).ToPeak());
            yield return (sound, SideOf(note.Instrument), score.TimeOf(note.Start) + strings * Strings + random.NextDouble() * Late,
                note.Level * score.AccentOf(note) * (1 + Loose * (random.NextDouble() * 2 - 1)));
        }
    }

    /// <summary>From -1 (left) to 1 (right).</summary>
    static double SideOf(string instrument) => instrument switch
    {
        "bars" or "bell" => 0.3,
        "harp" or "h" => 0.4,
        "uke" or "c" or "o" => -0.4,
        "flute" => -0.15,
        "reed" => 0.15,
        "horn" => -0.3,
        "pizz" => -0.2,
        _ => 0,
    };

    /// <param name="seconds">Duration of held notes. Struck or plucked instruments fade out by themselves.</param>
    static Sound Make(string instrument, double hertz, double seconds, int take) => instrument switch
    {
        "bars" => Struck(hertz, 1.5, (1, 0.42, 1), (3.98, 0.1, 0.28), (9.6, 0.03, 0.07)).Mix(Wood(hertz, 0.012, 0.25), 0, 0.22),
        "bell" => Struck(hertz, 2.4, (1, 0.75, 1), (2, 0.4, 0.22), (4, 0.2, 0.16), (6.27, 0.05, 0.05)),
        "harp" => Plucked(hertz, 0.85, 1.15, 0.29),
        "uke" => Plucked(hertz, 0.4, 1, 0.21).Mix(Puff(0.03, 1500, 1, 0.001), 0, 0.12),
        "pizz" => Plucked(hertz, 0.17, 1.25, 0.3).Mix(Wood(hertz, 0.01, 0.3), 0, 0.2),
        "bass" => Plucked(hertz, 0.6, 0.85, 0.19).High(75).Low(1400).Times(t => t < seconds ? 1 : Exp((seconds - t) / 0.07)),
        "flute" => Held(hertz, seconds, 0.05, 0.1, 0.0045, 1, 3200, 0.16, 0.07, 0.02)
            .Mix(Puff(seconds + 0.1, hertz * 2, 2, 0.03), 0, 0.025),
        "reed" => Held(hertz, seconds, 0.022, 0.05, 0.002, 0.8, 2100, 0.2, 0.5, 0.12, 0.28, 0.08, 0.14),
        "horn" => Held(hertz, seconds, 0.035, 0.11, 0.002, 0.85, 1900, 0.6, 0.42, 0.26, 0.14, 0.07),
        "pad" => Held(hertz * 1.0012, seconds, 0.45, 0.5, 0.001, 1, 1300, 0.45, 0.25, 0.14, 0.07)
            .Mix(Held(hertz * 0.9988, seconds, 0.6, 0.5, 0.001, 1, 1300, 0.4, 0.2, 0.1)),
        // Drums: kick, snare, shaker, a high and a low wood block, tom, finger snaps.
        "k" => Glide(0.24, 125, 46, 0.15).Mix(Wood(180, 0.012, 0.3), 0, 0.25),
        "s" => Puff(0.16, 2100, 0.7, 0.002, 7 + 10 * take).Mix(Wood(210, 0.03, 0.2), 0, 0.3),
        "h" => Puff(0.07, 5200, 0.9, 0.012, 8 + 10 * take),
        "c" => Wood(880, 0.03, 0.3),
        "o" => Wood(560, 0.04, 0.3),
        "t" => Glide(0.4, 150, 92, 0.2).Mix(Wood(160, 0.03, 0.2), 0, 0.3),
        "f" => Puff(0.05, 1500, 2.5, 0.001, 9 + 10 * take),
        _ => throw new InvalidDataException($"Unknown instrument {instrument}."),
    };

    static Sound Struck(double hertz, double length, params (double Ratio, double Decay, double Loudness)[] modes) =>
        Sound.Ringing(length, [.. modes.Select(mode => (hertz * mode.Ratio, mode.Decay, mode.Loudness))])
            .Times(t => Min(1, t / 0.002) * Min(1, (length - t) / (length * 0.25)));

    /// <summary>A string.</summary>
    /// <param name="soft">Higher values make the overtones weaker.</param>
    /// <param name="place">Where along its length it is plucked.</param>
    static Sound Plucked(double hertz, double ring, double soft, double place)
    {
        ring *= Pow(220 / hertz, 0.4);
        return Struck(hertz, ring * 5,
            [.. Enumerable.Range(1, 9).Select(n => ((double)n, ring / Pow(n, 0.7), Abs(Sin(PI * n * place)) / Pow(n, soft)))]);
    }

    /// <summary>A blown or bowed tone.</summary>
    /// <param name="hold">Volume after the start of the tone, relative to the start.</param>
    static Sound Held(double hertz, double seconds, double attack, double release, double tremble, double hold, double dull,
        params double[] overtones)
    {
        double all = seconds + release * 5;
        return Sound.Tone(all, t => hertz * (1 + tremble * Sin(t * 32) * Min(1, t / 0.6)), overtones).Low(dull)
            .Times(t => Min(1, t / attack) * (t < seconds ? 1 : Exp((seconds - t) / release)) * (hold + (1 - hold) * Exp(-t / 0.15))
                * Min(1, (all - t) / release));
    }
}
