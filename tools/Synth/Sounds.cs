/*
 * Builds the game's sounds by layering short synthetic ones, such as Wood, Puff and Glide, at
 * chosen start times. The table All pairs each name with a loudness and a function, and nothing is
 * synthesized until that function is called. Most entries spell out their recipe in place, while
 * Steps adds numbered variants of a footstep and Call takes both the loudness and the notes from a
 * score. The private methods below hold recipes that are shared or too long for a table row.
 * Loudness only travels beside the function: no recipe here applies it.
 */
using static Pavuro.Synth.Bodies;

namespace Pavuro.Synth;

/// <summary>All sounds of the game by family and name, with their loudness and the function that creates them.</summary>
static class Sounds
{
    /// <summary>
    /// The levels rise from background to blast, and Huge is about five times Quiet. All footsteps,
    /// ambient loops and music share Quiet, so changing it shifts all of them together.
    /// </summary>
    const double Quiet = 0.07, Soft = 0.11, Plain = 0.17, Strong = 0.25, Huge = 0.36;

    /// <summary>
    /// Each call of Make runs the recipe again. Start times count from the beginning of the sound
    /// being mixed into: in interface/screenshot the Metal at 0.075 coincides with the second Puff
    /// of the Pair. Nested pairs add up, so wear/cluck has its four clucks at 0, 0.17, 0.34 and
    /// 0.34 + 0.16 = 0.5 seconds. Some recipes repeat their length inside the volume curve, such as
    /// 0.35 in world/chest and 1.7 in wear/foghorn. Change all occurrences together, or the curve
    /// no longer ends with the sound.
    /// </summary>
    public static readonly (string Name, double Loudness, Func<Sound> Make)[] All =
    [
        // Interface: small wooden objects, and the game's wooden bars for success
        ("interface/click", Soft, () => Wood(880, 0.025, 0.8)),
        ("interface/message", Soft, () => Bubble(620, 0.11).Mix(Wood(1240, 0.02), 0.02, 0.3)),
        ("interface/hint", Soft, () => Melody(0.1, 7, 12, 16)),
        ("interface/experience", Soft, () => Melody(0.055, 7, 9, 12, 14, 19)),
        ("interface/purchase", Plain, () => Melody(0.07, 12, 16, 19, 24).Mix(Coins(), 0.12, 0.5)),
        ("interface/screenshot", Plain, () => Pair(Puff(0.06, 3200, 0.7, 0.001), Puff(0.09, 1900, 0.8, 0.001, 4), 0.075)
            .Mix(Metal(1900, 0.02), 0.075, 0.2)),
        ("interface/countdown", Plain, () => Note(Pitch(12), 0.13)),
        ("interface/countdown-end", Plain, () => Note(Pitch(24), 0.35)),
        Call("interface/round-won", "won"),
        Call("interface/level-reached", "level"),
        Call("interface/tier-reached", "tier"),
        Call("interface/player-joined", "join"),
        ("interface/round-lost", Plain, () => Melody(0.19, 12, 8, 5, 0)),

        // Building
        ("build/cube-added", Plain, () => Stone(290, 0.03, 0.8).Mix(Wood(430, 0.04, 0.3), 0, 0.7)),
        ("build/cube-removed", Plain, () => Glide(0.12, 520, 240).Mix(Puff(0.13, 1500), 0, 1.6)),
        ("build/cube-painted", Plain, () => Swish(0.2, 900, 2300, 9, 1).Mix(Bubble(480, 0.08), 0.1, 0.12)),
        ("build/face-moved", Soft, () => Pair(Stone(380), Stone(460), 0.035)),
        ("build/edge-moved", Soft, () => Pair(Stone(520), Stone(620), 0.03)),
        ("build/vertex-moved", Soft, () => Stone(820, 0.016)),
        ("build/moved-free", Soft, () => Puff(0.09, 850, 1.2, 0.015)),
        ("build/moved-to-grid", Soft, () => Wood(540, 0.035, 0.9)),
        ("build/cube-landed", Plain, () => Stone(130, 0.05).Mix(Puff(0.16, 420), 0.005, 1.6)),
        ("build/cube-crumbled", Strong, () => Crumble(0.5, 16)),

        // Footsteps, three of each kind, so that no two in a row are the same
        .. Steps("soft", seed => Puff(0.13, 520 + seed * 40, 0.7, 0.012, seed).Mix(Puff(0.1, 2600, 0.8, 0.02, seed + 5), 0.03, 0.35)),
        .. Steps("hard", seed => Stone(280 + seed * 24, 0.014, 0.9).Mix(Puff(0.07, 1700 + seed * 130, 0.8, 0.006, seed), 0.035, 0.55)),
        .. Steps("wet", seed => Puff(0.14, 950 + seed * 90, 0.8, 0.01, seed).Mix(Bubble(380 + seed * 90, 0.07), 0.04, 0.35)
            .Mix(Bubble(720 + seed * 60, 0.05), 0.075, 0.2)),
        .. Steps("wood", seed => Wood(170 + seed * 16, 0.035, 0.8).Mix(Puff(0.06, 900, 0.8, 0.006, seed), 0.03, 0.4)),
        .. Steps("metal", seed => Metal(260 + seed * 31, 0.07, 0.5).Mix(Wood(150, 0.03), 0, 0.7)),
        .. Steps("bouncy", seed => Glide(0.1, 210 + seed * 20, 330 + seed * 25, 0.25).Mix(Puff(0.06, 600, 0.8, 0.004, seed), 0, 0.5)),

        // The player's body
        ("player/jump", Soft, () => Swish(0.2, 350, 1000, 11, 1.2).Mix(Glide(0.13, 190, 330), 0, 0.10)),
        ("player/land", Plain, () => Wood(105, 0.05, 0.3).Mix(Puff(0.14, 700, 0.6, 0.004), 0, 1.8)),
        ("player/land-hard", Strong, () => Wood(80, 0.09, 0.4).Mix(Puff(0.25, 600, 0.5, 0.003), 0, 2.4).Mix(Stone(140), 0.01, 0.5)),
        ("player/bounce", Plain, () => Spring(0.42, 150, 420)),
        ("player/wall-jump", Plain, () => Stone(240).Mix(Swish(0.2, 600, 1600, 12), 0.02, 1.6)),
        ("player/splash", Strong, () =>
            new Sound(0.9).Mix(Puff(0.7, 1100, 0.5, 0.01), 0, 1.2).Mix(Puff(0.4, 320, 0.6, 0.01, 3))
                .Scatter(36, 13, random => Bubble(350 + 1200 * random.NextDouble(), 0.08).Times(_ => 0.35), 0.85)),
        ("player/swim", Soft, () =>
            new Sound(0.6).Mix(Swish(0.5, 380, 900, 14, 1))
                .Scatter(9, 15, random => Bubble(300 + 500 * random.NextDouble()).Times(_ => 0.2), 0.8)),
        ("player/hurt", Strong, () => Wood(110, 0.05, 0.8).Mix(Glide(0.2, 330, 170, 0.5, 0.35, 0.2), 0.01, 0.45)
            .Mix(Puff(0.08, 1300), 0, 1)),
        ("player/death", Strong, () => Glide(0.75, 340, 75, 0.5, 0.3).Mix(Wood(70, 0.12), 0.5, 0.8).Room(0.5)),
        ("player/respawn", Plain, () => Melody(0.07, 0, 7, 12, 19).Mix(Swish(0.5, 500, 2600, 16), 0, 0.9)),
        ("player/shield", Plain, () => Glass(420, 0.4, 0).Mix(Swish(0.5, 400, 1500, 18), 0, 0.8)),
        ("player/shield-hit", Plain, () => Glass(700, 0.13, 0.5)),
        ("player/frozen", Plain, () =>
            Glass(1250, 0.2, 0.6).Scatter(9, 19, random => Glass(1500 + 2200 * random.NextDouble(), 0.04, 0.4).Times(_ => 0.4), 0.4)),
        ("player/burning", Plain, () => Swish(0.6, 280, 1100, 20, 0.7)),
        ("player/poisoned", Plain, () => Bubbles(0.6, 9, 170, 420)),
        ("player/grow", Plain, () => Wobble(0.8, 130, 390)),
        ("player/shrink", Plain, () => Wobble(0.8, 420, 140)),
        ("player/pickup", Plain, () => Pair(Note(Pitch(14), 0.1), Note(Pitch(21), 0.2), 0.06).Mix(Swish(0.14, 700, 1700), 0, 0.5)),
        ("player/pling", Plain, () => Glass(1568, 0.14, 0.3)),

        // Tools and weapons
        ("items/shot", Strong, () => Shot(0.3, 2600, 150)),
        ("items/shot-light", Plain, () => Shot(0.16, 3400, 240)),
        ("items/shot-heavy", Huge, () => Shot(0.65, 1900, 85).Room(0.5)),
        ("items/rocket", Huge, () => Swish(0.8, 350, 1600, 21, 0.6).Mix(Shot(0.4, 1200, 90), 0, 1.5)),
        ("items/ray-shot", Strong, () => Glide(0.55, 2100, 130, 0.5, 0.3, 0.2).Mix(Puff(0.3, 2600, 0.5), 0, 1.5).Room(0.4)),
        ("items/impulse", Huge, () => Glide(0.5, 170, 38, 0.4).Mix(Puff(0.4, 500, 0.5), 0, 2.2).Room(0.4)),
        ("items/cube-gun", Strong, () => Glide(0.16, 330, 130, 0.4).Mix(Wood(240, 0.05), 0, 0.8).Mix(Puff(0.12, 1500), 0, 1.2)),
        ("items/cube-gun-release", Plain, () => Glide(0.2, 180, 520, 0.3).Mix(Puff(0.16, 900), 0, 1)),
        ("items/throw", Soft, () => Swish(0.2, 900, 2700, 22)),
        ("items/sword", Plain, () => Swish(0.26, 700, 2900, 23, 1.6).Mix(Metal(1850, 0.12, 0), 0.08, 0.07)),
        ("items/sword-hit", Strong, () => Metal(640, 0.16, 1).Mix(Wood(120, 0.05), 0, 0.8)),
        ("items/slap-1", Strong, () => Puff(0.09, 1300, 0.5, 0.0006, 24).Mix(Wood(190, 0.02), 0, 0.3)),
        ("items/slap-2", Strong, () => Puff(0.1, 1050, 0.5, 0.0006, 25).Mix(Wood(160, 0.025), 0, 0.3)),
        ("items/hit", Plain, () => Stone(620, 0.02, 1)),
        ("items/charging", Soft, () => Loops.Charged(2, 220, 0.5, 0.35, 0.2)),
        ("items/flamethrower", Soft, () => Loops.Jet(3, 520, 26)),
        ("items/heal-ray", Soft, () => Loops.Charged(2, 523, 0.2, 0.3)),

        // Objects in the world
        ("world/explosion", Huge, () => Explosion()),
        ("world/coin", Plain, () => Coins()),
        ("world/crystal", Plain, () => Pair(Glass(1047, 0.22), Glass(1568, 0.3), 0.07)),
        ("world/star", Plain, () => Melody(0.07, 16, 19, 23, 28).Mix(Glass(2637, 0.2, 0), 0.24, 0.3)),
        ("world/chest", Plain, () => Sound.Tone(0.35, t => 95 + 160 * t + 10 * Math.Sin(t * 130), 0.6, 0.5, 0.4)
            .Times(t => 0.35 * Math.Sin(Math.PI * t / 0.35)).Mix(Wood(150, 0.07), 0, 0.9)),
        ("world/flag", Plain, () => Melody(0.1, 7, 12, 19)),
        ("world/checkpoint", Plain, () => Melody(0.12, 12, 19)),
        ("world/goal", Plain, () => Melody(0.1, 12, 16, 19, 24, 19, 24)),
        ("world/lever", Plain, () => Pair(Wood(230, 0.04, 0.8), Metal(520, 0.06, 0.6), 0.1)),
        ("world/button", Plain, () => Pair(Wood(340, 0.03, 0.8), Wood(260, 0.04, 0.5), 0.07)),
        ("world/plate-down", Plain, () => Stone(120, 0.05, 0.5).Mix(Puff(0.16, 300, 0.8, 0.03), 0, 1.2)),
        ("world/plate-up", Soft, () => Stone(165, 0.04, 0.4).Mix(Puff(0.14, 420, 0.8, 0.03), 0, 0.9)),
        ("world/count", Soft, () => Pair(Wood(950, 0.014, 1), Wood(720, 0.02, 0.7), 0.03)),
        ("world/teleport", Strong, () => Wobble(0.9, 260, 1050).Mix(Swish(0.9, 500, 3200, 27), 0, 1.5).Room(0.7)),
        ("world/delivered", Plain, () => Melody(0.08, 12, 17, 21, 24)),
        ("world/oculus-hurt", Plain, () => Glide(0.3, 620, 260, 0.6, 0.1, 0.4).Mix(Bubble(300), 0.02, 0.5)),
        ("world/oculus", Soft, () => Loops.Charged(3, 147, 0.15, 0.4, 0.1, 0.2)),

        // Accessories
        ("wear/squeak", Plain, () => Pair(Glide(0.11, 760, 1480, 0.5, 0.3), Glide(0.16, 1500, 820, 0.5, 0.3), 0.08)
            .Mix(Puff(0.1, 3400), 0, 0.4)),
        ("wear/cluck", Plain, () => Pair(Pair(Cluck(520), Cluck(540), 0.17), Pair(Cluck(530), Cluck(760).Mix(Glide(0.28, 980, 620, 0.6, 0.5,
            0.3)), 0.16), 0.34)),
        ("wear/meow", Plain, () => Sound.Tone(0.75, t => 470 + 330 * Math.Sin(Math.PI * Math.Min(1, t / 0.6)), 0.8, 0.55, 0.5, 0.25, 0.2)
            .Band(t => 900 + 1500 * Math.Sin(Math.PI * Math.Min(1, t / 0.55)), 1.4).Fade(0.07, 0.4)),
        ("wear/foghorn", Strong, () => Sound.Tone(1.7, _ => 98, 0.8, 0.7, 0.5, 0.35, 0.2)
            .Mix(Sound.Tone(1.7, _ => 73.4, 0.8, 0.6, 0.4), 0, 0.8)
            .Low(620).Times(t => Math.Min(1, t / 0.18) * Math.Min(1, (1.7 - t) / 0.35)).Room(0.5)),
        ("wear/thunder", Strong, () => new Sound(1.8).Mix(Puff(0.35, 2400, 0.4, 0.001, 31)).Mix(Puff(1.6, 170, 0.5, 0.02, 32), 0.03, 2.6)
            .Mix(Puff(1.1, 95, 0.6, 0.1, 33), 0.35, 2.4).Room(0.6)),
        ("wear/pan", Plain, () => Pair(Metal(610, 0.28, 1), Metal(585, 0.16, 0.7), 0.16)),
        ("wear/fin", Plain, () => Pair(Bow(82.4), Bow(87.3), 0.42)),

        ("vehicles/hover-craft", Soft, () => Loops.Engine(3, 74, 2.2, 50)),
        ("vehicles/jet-pack", Soft, () => Loops.Jet(3, 380, 52)),
        ("vehicles/rolling", Soft, () => Loops.Engine(3, 44, 6, 54)),
        ("vehicles/overheated", Plain, () => Puff(0.9, 3600, 0.5, 0.04, 56)),

        ("ambient/wind", Quiet, () => Loops.Wind()),
        ("ambient/stream", Quiet, Loops.Stream),
        ("ambient/waves", Quiet, Loops.Waves),
        ("ambient/rain", Quiet, Loops.Rain),
        ("ambient/fire", Quiet, Loops.Fire),
        ("ambient/lava", Quiet, Loops.Lava),
        ("ambient/forest", Quiet, Loops.Forest),
        ("ambient/night", Quiet, Loops.Night),
        ("ambient/cave", Quiet, Loops.Cave),
        ("ambient/machines", Quiet, Loops.Machines),
        ("music/meadow", Quiet, () => Loops.Tune([12, 16, 19, 16, 21, 19, 16, -99, 14, 17, 21, 17, 19, 16, 12, -99], [0, 7, 16], 0.75)),
        ("music/ruins", Quiet, () => Loops.Tune([9, -99, 12, 16, -99, 14, 12, -99, 8, -99, 11, 16, -99, 14, 11, -99], [-3, 4, 12], 0.75)),
    ];

    /// <summary>A call from the scores.</summary>
    static (string, double, Func<Sound>) Call(string name, string score) =>
        (name, Score.All[score].Loudness, () => Band.PlayOnce(Score.All[score]));

    /// <summary>
    /// Yields three entries, for example steps/soft-1 to steps/soft-3. The number also goes to the
    /// recipe as its seed, which shifts the pitches: "hard" passes 304, 328 and 352 to Stone. Each
    /// function keeps its own number, so calling it later still gives the variant its name
    /// promises.
    /// </summary>
    static IEnumerable<(string, double, Func<Sound>)> Steps(string kind, Func<int, Sound> make) =>
        Enumerable.Range(1, 3).Select(number => ($"steps/{kind}-{number}", Quiet, new Func<Sound>(() => make(number))));

    /// <summary>
    /// The gap runs from the start of the first sound to the start of the second, so the two
    /// overlap if it is shorter than the first. The result is made long enough for whichever ends
    /// last. In wear/fin, two strings of 0.4 seconds with a gap of 0.42 give 0.82 seconds, with
    /// 0.02 of silence between them.
    /// </summary>
    static Sound Pair(Sound first, Sound second, double gap) =>
        new Sound(Math.Max(first.Seconds, gap + second.Seconds)).Mix(first).Mix(second, gap);

    /// <summary>
    /// The pitch falls through the given one, from a quarter above to a fifth below: 520 glides
    /// from 650 to 416.
    /// </summary>
    static Sound Cluck(double hertz) => Glide(0.09, hertz * 1.25, hertz * 0.8, 0.7, 0.5, 0.4, 0.2);

    /// <summary>A low bowed string.</summary>
    static Sound Bow(double hertz) => Sound.Tone(0.4, _ => hertz, 0.7, 0.6, 0.45, 0.3, 0.2).Low(900)
        .Times(t => Math.Min(1, t / 0.05) * Math.Min(1, (0.4 - t) / 0.12));

    /// <summary>
    /// The second strike starts 0.055 seconds after the first. Both world/coin and
    /// interface/purchase use this, so a change here is heard in both.
    /// </summary>
    static Sound Coins() => Pair(Metal(2350, 0.09, 0.2), Metal(3140, 0.16, 0.2), 0.055);

    /// <summary>
    /// The square root makes the pitch climb quickly at first and then level off: from 150 to 420,
    /// half of the climb is done after a quarter of the time, at 285. The sine adds a quiver of up
    /// to 28 either way, about 15 times per second. The Wood at the start is tuned to 0.7 of the
    /// starting pitch, so it follows when that changes.
    /// </summary>
    static Sound Spring(double seconds, double from, double to) =>
        Sound.Tone(seconds, t => from + (to - from) * Math.Sqrt(t / seconds) + 28 * Math.Sin(t * 95), 0.45, 0.2).Fade(0.004, seconds / 3)
            .Mix(Wood(from * 0.7, 0.04), 0, 0.7);

    /// <summary>
    /// The pitch moves by equal ratios in equal times, up or down: from 130 to 390 it passes 225
    /// halfway, not 260. That needs both pitches above zero. The quiver is 7 percent of the current
    /// pitch, so it stays equally strong to the ear throughout. The volume swells from nothing and
    /// returns to nothing, and the exponent 0.6 widens the loud middle. Math.Min keeps the sine
    /// from going negative past the end, where Math.Pow would return NaN.
    /// </summary>
    static Sound Wobble(double seconds, double from, double to) =>
        Sound.Tone(seconds, t => from * Math.Pow(to / from, t / seconds) * (1 + 0.07 * Math.Sin(t * 70)), 0.35, 0.15)
            .Times(t => Math.Pow(Math.Sin(Math.PI * Math.Min(1, t / seconds)), 0.6));

    /// <summary>
    /// NextDouble stays below 1, so pitches are spread evenly from low up to, but not including,
    /// high.
    /// </summary>
    static Sound Bubbles(double seconds, int count, double low, double high) =>
        new Sound(seconds).Scatter(count, 28, random => Bubble(low + (high - low) * random.NextDouble(), 0.12), 0.75);

    /// <summary>
    /// The noise starts bright and darkens: its cutoff falls from crack + 500 to almost 500, for
    /// items/shot from 3100 to about 518. Dividing by the length makes short and long shots darken
    /// by the same amount. Beneath it a glide drops from 2.4 to 0.6 times the thump, here from 360
    /// to 90, during the first 60 percent. Drive works on noise and glide together, and the brief
    /// Puff is mixed in afterwards so that Drive doesn't change it.
    /// </summary>
    static Sound Shot(double seconds, double crack, double thump) =>
        Sound.Noise(seconds, (int)thump).Low(t => crack * Math.Exp(-t * 5 / seconds) + 500).Fade(0.0006, seconds / 6)
            .Mix(Glide(seconds * 0.6, thump * 2.4, thump * 0.6), 0, 0.35).Drive(2.2).Mix(Puff(0.05, crack * 1.3, 0.5, 0.0004), 0, 1.5);

    /// <summary>
    /// The Puff covers the first 80 percent as a bed of dust, and the stones over it get pitches
    /// between 160 and 810.
    /// </summary>
    static Sound Crumble(double seconds, int pieces) =>
        new Sound(seconds).Mix(Puff(seconds * 0.8, 700, 0.5), 0, 0.9)
            .Scatter(pieces, 29, random => Stone(160 + 650 * random.NextDouble(), 0.02), 0.7);

    /// <summary>
    /// Layered like Shot, but with a fixed rate of darkening: the cutoff falls from 5460 to about
    /// 417 after one second, and approaches 260. The order matters: the debris is scattered after
    /// Drive, which therefore leaves it alone, while Room comes last and takes in everything.
    /// </summary>
    static Sound Explosion() =>
        Sound.Noise(1.9, 60).Low(t => 5200 * Math.Exp(-t * 3.5) + 260).Fade(0.002, 0.38).Mix(Glide(0.9, 110, 32), 0, 0.6).Drive(2.4)
            .Scatter(22, 61, random => Stone(180 + 600 * random.NextDouble(), 0.02).Times(_ => 0.22), 0.75).Room(0.5, 1.5);
}
