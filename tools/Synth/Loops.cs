/*
 * Builds background sounds that play round and round without a seam. Each public method starts
 * from a repeating sound, made by Air from noise, by Hum from tones or, in Tune, left empty, and
 * chains filters, volume curves and further layers onto it. That first sound sets the length and,
 * because it repeats, wraps layers that run past the end back to the start. Swell moves volume and
 * pitch in whole cycles, so that both ends of the loop meet.
 */
using static Pavuro.Synth.Bodies;

namespace Pavuro.Synth;

/// <summary>Seamless loops.</summary>
static class Loops
{
    /// <summary>
    /// Swings of 2 and 5 cycles share no shorter period, so the gusts don't repeat within the loop.
    /// At 420 Hz the band stays between 147 and 693 Hz. The rumble takes another seed, so that it
    /// is independent of the upper layer.
    /// </summary>
    public static Sound Wind(double seconds = 8, double hertz = 420, int seed = 30) =>
        Air(seconds, seed).Band(t => hertz * (1 + 0.45 * Swell(t, seconds, 2, 0) + 0.2 * Swell(t, seconds, 5, 1)), 2.2)
            .Times(t => 0.6 + 0.3 * Swell(t, seconds, 2, 0.2) + 0.1 * Swell(t, seconds, 7, 2))
            .Mix(Air(seconds, seed + 1).Low(180), 0, 0.25);

    /// <summary>
    /// Squaring the random number favours low bubbles: half of them start below 320 + 1900 * 0.25 =
    /// 795 Hz.
    /// </summary>
    public static Sound Stream() =>
        Air(7, 31).Band(900, 0.6).Times(_ => 0.10)
            .Scatter(620, 32, random => Bubble(320 + 1900 * Math.Pow(random.NextDouble(), 2), 0.04 + 0.05 * random.NextDouble()));

    /// <summary>
    /// Two waves in 9 seconds. The phase of -0.7 delays the bright layer by 0.7 / 2π of a
    /// 4.5-second wave, so it peaks half a second after the surge.
    /// </summary>
    public static Sound Waves() =>
        Air(9, 33).Low(t => 500 + 2600 * Math.Pow(0.5 + 0.5 * Swell(t, 9, 2, 0), 2))
            .Times(t => 0.12 + Math.Pow(0.5 + 0.5 * Swell(t, 9, 2, 0), 2.5))
            .Mix(Air(9, 34).Band(3800, 0.7).Times(t => Math.Pow(0.5 + 0.5 * Swell(t, 9, 2, -0.7), 4)), 0, 0.5);

    /// <summary>
    /// About 150 drops a second. Each draws its own noise seed, because drops with Puff's default
    /// seed would all be cut from the same noise.
    /// </summary>
    public static Sound Rain() =>
        Air(6, 35).High(1400).Times(_ => 0.10)
            .Scatter(900, 36, random => Puff(0.012, 2500 + 4500 * random.NextDouble(), 2.5, 0.0005, random.Next()));

    public static Sound Fire() =>
        Air(7, 37).Band(230, 0.8).Times(t => 0.5 + 0.2 * Swell(t, 7, 9, 0) + 0.2 * Swell(t, 7, 16, 1))
            .Scatter(90, 38, random =>
                Puff(0.008 + 0.02 * random.NextDouble(), 900 + 3500 * random.NextDouble(), 1.5, 0.0004, random.Next()).Times(_ => 2.2));

    public static Sound Lava() =>
        Air(7, 39).Low(240).Times(t => 0.8 + 0.25 * Swell(t, 7, 3, 0))
            .Scatter(30, 40, random => Bubble(110 + 260 * random.NextDouble(), 0.14 + 0.2 * random.NextDouble()))
            .Scatter(34, 41, random => Puff(0.05, 700 + 1300 * random.NextDouble(), 1, 0.004, random.Next()));

    public static Sound Forest()
    {
        var forest = Wind(12, 900, 42).Times(_ => 0.16);
        double[] starts = [0.6, 3.1, 4.4, 6.9, 8.3, 10.2];
        // The remainders vary pitch, number of calls and loudness without random numbers: the
        // calls are 2, 5, 4, 3, 2 and 5.
        for (var i = 0; i < starts.Length; i++)
            forest.Mix(Bird(2300 + 420 * (i * 5 % 4), 2 + i * 3 % 4, i % 2 == 0), starts[i], 0.12 + 0.10 * (i % 3));
        // Reverb comes last, so that it covers the birds too and carries the end of the loop into
        // its start.
        return forest.Room(0.6, 1.6);
    }

    /// <summary>
    /// A cricket song is as long as this loop. The second one starts 0.2 seconds late, and its end
    /// wraps to the start.
    /// </summary>
    public static Sound Night() =>
        Air(8, 43).Low(240).Times(_ => 0.08)
            .Mix(Cricket(4300, 0.5), 0, 0.06).Mix(Cricket(3700, 0.8), 0.2, 0.04).Room(0.3, 1.8);

    public static Sound Cave() =>
        Air(10, 45).Band(90, 3).Times(t => 0.5 + 0.2 * Swell(t, 10, 2, 0))
            .Scatter(11, 46, random => Bubble(700 + 900 * random.NextDouble(), 0.06)).Room(2.2, 2.6);

    public static Sound Machines()
    {
        var machines = Hum(6, 55, 0.7, 0.6, 0.45, 0.3, 0.2).Times(_ => 0.25);
        // Eight beats of 0.75 seconds fill the 6 seconds of the hum exactly. Change these numbers
        // together, or the rhythm stumbles at the seam.
        for (var beat = 0; beat < 8; beat++)
            machines.Mix(Puff(0.3, beat % 2 == 0 ? 700 : 1100, 0.8, 0.03, 47), beat * 0.75, 0.6)
                .Mix(Metal(beat % 4 == 3 ? 520 : 340, 0.05), beat * 0.75, 0.22);
        return machines.Room(0.7, 1.4);
    }

    /// <summary>An engine: the given number of beats per loop, all alike.</summary>
    public static Sound Engine(double seconds, double hertz, double roughness, int seed) =>
        Hum(seconds, hertz, 0.8, 0.65, 0.5, 0.4, 0.25, 0.2, 0.12).Times(t => 1 + 0.25 * Swell(t, seconds, (int)(seconds * hertz / 4), 0))
            .Mix(Air(seconds, seed).Low(hertz * 12).Times(t => 0.6 + 0.4 * Swell(t, seconds, (int)(seconds * hertz), 0)), 0, roughness)
            .Drive(0.8);

    public static Sound Jet(double seconds, double hertz, int seed) =>
        Air(seconds, seed).Band(hertz, 0.6).Times(t => 0.85 + 0.15 * Swell(t, seconds, 31, 0))
            .Mix(Air(seconds, seed + 1).Low(160), 0, 1.3).Drive(1.5);

    /// <summary>A charged device: an integer number of waves, slightly detuned.</summary>
    public static Sound Charged(double seconds, double hertz, params double[] overtones) =>
        Hum(seconds, hertz, overtones).Mix(Hum(seconds, hertz + 2 / seconds, overtones))
            .Times(t => 0.8 + 0.2 * Swell(t, seconds, (int)(seconds * 9), 0));

    /// <summary>Slow notes over a low chord, for quiet worlds.</summary>
    public static Sound Tune(int[] notes, int[] chord, double beat)
    {
        var seconds = notes.Length * beat;
        // Has to repeat, because a note with a ring of 0.5 lasts 3 seconds and may outlast the
        // end.
        var tune = new Sound(seconds, repeats: true);
        foreach (var step in chord)
            tune.Mix(Hum(seconds, Pitch(step - 12), 0.3, 0.12).Times(t => 0.07 + 0.03 * Swell(t, seconds, 2, step)));
        // A value of -99 or less is a rest: its beat passes without a note.
        for (var i = 0; i < notes.Length; i++)
            if (notes[i] > -99)
                tune.Mix(Note(Pitch(notes[i]), 0.5), i * beat, i % 4 == 0 ? 0.5 : 0.34);
        return tune.Room(0.9, 2);
    }

    /// <summary>
    /// Repeating matters for the filters applied later: they run twice over the samples, so that
    /// their state at the start follows from the end.
    /// </summary>
    static Sound Air(double seconds, int seed) => Sound.Noise(seconds, seed, repeats: true);

    static Sound Hum(double seconds, double hertz, params double[] overtones)
    {
        // An integer number of waves makes the loop seamless.
        var waves = Math.Round(hertz * seconds);
        // For example, 55.3 Hz over 6 seconds is 331.8 waves, which becomes 332. Overtones are
        // whole multiples of that, so they close the loop as well.
        return new Sound(seconds, repeats: true).Each((t, _) =>
        {
            var sum = Math.Sin(t / seconds * waves * Math.Tau);
            for (var i = 0; i < overtones.Length; i++)
                sum += overtones[i] * Math.Sin(t / seconds * waves * (i + 2) * Math.Tau);
            return sum;
        });
    }

    /// <summary>
    /// Ranges from -1 to 1. The number of cycles is an integer so that the value at the end equals
    /// the one at the start; the phase is in radians.
    /// </summary>
    static double Swell(double t, double seconds, int times, double phase) => Math.Sin((t / seconds * times) * Math.Tau + phase);

    static Sound Bird(double hertz, int calls, bool falling)
    {
        var song = new Sound(calls * 0.16 + 0.1);
        // The 0.11 in the envelope has to match the length of the tone: beyond it the sine is
        // negative, and its power of 1.5 is not a number.
        for (var i = 0; i < calls; i++)
            song.Mix(Sound.Tone(0.11, t => hertz * (1 + (falling ? -1 : 1) * 2.2 * t + 0.05 * Math.Sin(t * 260)), 0.12)
                .Times(t => Math.Pow(Math.Sin(Math.PI * t / 0.11), 1.5)),
                i * 0.16, 1 - 0.12 * i);
        return song;
    }

    static Sound Cricket(double hertz, double every)
    {
        var song = new Sound(8);
        // Stopping one interval early keeps the last chirp of 0.2 seconds within the song.
        for (double start = 0; start < 8 - every; start += every)
            song.Mix(Sound.Tone(0.2, _ => hertz, 0.15)
                .Times(t => Math.Pow(Math.Max(0, Math.Sin(t * Math.Tau * 30)), 2) * Math.Sin(Math.PI * t / 0.2)), start);
        return song;
    }
}
