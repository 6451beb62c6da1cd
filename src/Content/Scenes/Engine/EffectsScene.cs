/*
 * Sets up samples of the engine's effects on a lawn: a fire, a hopping box with a ring on the
 * ground, a comet and a dotted circle. Behind them, Gallery shows what the pools hold and takes
 * fresh objects every two seconds. The animation clips find their targets by child name, so "Box"
 * and "Head" must match the objects in Build. Fire and Look can also be used from outside this
 * class.
 */
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Particles, lines, trails, an animation and a sound, side by side. Behind them are the effects of shots and spells.</summary>
static class EffectsScene
{
    /// <summary>
    /// The box squashes before it leaves the ground at 0.2 and again after it lands at 1. Height
    /// and scale end as they began, so the loop has no jump. The yaw does jump from 90 back to 0,
    /// but a plain cube looks the same after a quarter turn.
    /// </summary>
    static readonly AnimationClip hop = new("Hop", 1.2f, loops: true)
    {
        { "Box", Channel.Y, Curve.Smooth((0, 0), (0.2f, 0), (0.6f, 1.4f), (1, 0), (1.2f, 0)) },
        { "Box", Channel.ScaleY, Curve.Smooth((0, 1), (0.15f, 0.6f), (0.35f, 1.2f), (0.95f, 1), (1.05f, 0.7f), (1.2f, 1)) },
        { "Box", Channel.Yaw, Curve.Smooth((0.2f, 0), (1, 90)) },
    };

    internal static IEnumerable<SceneObject> Build()
    {
        foreach (var thing in Daylight.Lawn())
            yield return thing;
        yield return Fire(new(-3, 0.1f, 0));
        yield return new SceneObject("Hopper")
        {
            Transform = { LocalPosition = new(0, 0.5f, 0) },
            Components = { new AnimationPlayer { Clips = [hop], PlayOnStart = "Hop" } },
            Children =
            {
                new SceneObject("Box") { Components = { new MeshFilter { Mesh = Shapes.Cube },
                    new MeshRenderer { SharedMaterial = new("Lit") { Color = "#E0893A" } } } },
            },
        };
        yield return new SceneObject("Aura")
        {
            Transform = { LocalPosition = new(0, 0.05f, 0) },
            Components = { Aura() },
        };
        // The clip moves only the child, so the circle stays centred on this object, around the
        // same point as the dots.
        yield return new SceneObject("Comet")
        {
            Transform = { LocalPosition = new(3, 1.5f, 0) },
            Components = { new AnimationPlayer { Clips = [Round()], PlayOnStart = "Round" } },
            Children =
            {
                new SceneObject("Head")
                {
                    Components = { new TrailRenderer { Lifetime = 0.8f, StartWidth = 0.5f, StartColor = "#FFB224",
                        SharedMaterial = Look("Particle", "effects/trail") } },
                },
            },
        };
        yield return new SceneObject("Dots")
        {
            Transform = { LocalPosition = new(3, 1.5f, 0) },
            Components = { Dots() },
        };
        yield return GameTemplates.Pool().With(new Gallery());
    }

    /// <summary>Takes one of each kind from its pool, again and again. Projectiles fly in circles.</summary>
    sealed class Gallery : Component
    {
        readonly List<(Component Thing, Pool Home)> shown = [];
        /// <summary>
        /// Starts at 0, so the first update already fills the gallery.
        /// </summary>
        float next;

        protected override void Update()
        {
            if (Time.Now >= next)
            {
                next = Time.Now + 2;
                // Everything but the one-shot particles goes back to the pool it came from, which
                // is why each thing is kept together with its home.
                foreach (var (thing, home) in shown)
                    if (thing is not OneShotPooledParticleSystem)
                        home.ReturnObject(thing);
                shown.Clear();
                foreach (var pool in EnumPoolManager.Current.Pools)
                {
                    var thing = pool.Next();
                    // The others would need a player who has fired or wears them.
                    thing.Enabled = thing is OneShotPooledParticleSystem;
                    shown.Add((thing, pool));
                }
            }
            for (int i = 0; i < shown.Count; i++)
            {
                // Eight to a row, 2.2 apart: number 9 stands at x = -5.5, y = 3.2.
                var (place, thing) = (new Vector3(i % 8 * 2.2f - 7.7f, 1 + i / 8 * 2.2f, 6), shown[i].Thing);
                // A destroyed thing is skipped but keeps its number, so the others don't move up.
                if (thing.IsDestroyed)
                    continue;
                // A trail shows only while it moves, so it circles at radius 0.7, once in about
                // 0.7 seconds.
                var round = thing is TrailRenderer ? new Vector3(MathF.Cos(Time.Now * 9), MathF.Sin(Time.Now * 9), 0) * 0.7f : default;
                thing.Transform.Position = place + round;
                // A ray needs two ends. It is 2 long, which leaves a gap of 0.2 to its neighbours.
                if (thing is LineRenderer ray)
                    ray.Points = [place - Vector3.UnitX, place + Vector3.UnitX];
            }
        }
    }

    /// <summary>
    /// Light and sound sit on the parent, so they move with the three particle systems. The smoke
    /// starts 1 higher, above the flames.
    /// </summary>
    internal static SceneObject Fire(Vector3 position) => new("Fire")
    {
        Transform = { LocalPosition = position },
        Children =
        {
            new SceneObject("Flames") { Components = { Flames() } },
            new SceneObject("Smoke") { Transform = { LocalPosition = new(0, 1, 0) }, Components = { Smoke() } },
            new SceneObject("Sparks") { Components = { Sparks() } },
        },
        Components = { new Light { Color = "#FF9A3C", Range = 8, Intensity = 1.6f },
            new AudioSource { Clip = Assets.Sound("ambient/fire"), Loop = true, SpatialBlend = 1 } },
    };

    /// <summary>
    /// With 22 a second living about 0.65 seconds, some 14 flames are visible at once. Opacity
    /// starts and ends at 0, so none pops in or out.
    /// </summary>
    static ParticleSystem Flames() => new()
    {
        SharedMaterial = Look("Glow", "effects/flame"), Rate = 22, Lifetime = new(0.5f, 0.8f), Speed = new(1, 1.8f), Size = new(0.7f, 1.1f),
        Direction = Vector3.UnitY, Angle = 14, Radius = 0.25f, Turn = new(-20, 20), EndTint = "#FF5020",
        SizeOverLife = Curve.Smooth((0, 0.4f), (0.4f, 1), (1, 0.1f)), AlphaOverLife = Curve.Smooth((0, 0), (0.15f, 1), (1, 0)),
    };

    /// <summary>
    /// The sideways force grows with age, so the smoke rises straight at first and then drifts off
    /// while it widens.
    /// </summary>
    static ParticleSystem Smoke() => new()
    {
        SharedMaterial = Look("Particle", "effects/smoke"), Rate = 6, Lifetime = new(2, 3), Speed = new(0.8f, 1.2f), Size = new(0.8f, 1.3f),
        Direction = Vector3.UnitY, Angle = 10, Radius = 0.15f, Turn = new(0, 360), TurnSpeed = new(-30, 30), StartColor = "#8A8A8A90",
        ForceX = Curve.Linear((0, 0), (1, 0.6f)), SizeOverLife = Curve.Linear((0, 0.4f), (1, 1.6f)),
        AlphaOverLife = Curve.Smooth((0, 0), (0.2f, 1), (1, 0)),
    };

    static ParticleSystem Sparks() => new()
    {
        SharedMaterial = Look("Glow", "effects/spark"), Rate = 8, Lifetime = new(0.6f, 1.2f), Speed = new(2, 4), Size = new(0.05f, 0.1f),
        Direction = Vector3.UnitY, Angle = 30, Gravity = 3, Facing = ParticleFacing.Flight, StartColor = "#FFD080",
    };

    /// <summary>
    /// The rings stay in place and grow from 0.8 to 4 while they fade. At 1.5 a second and 1.4
    /// seconds of life, about two are visible at once.
    /// </summary>
    static ParticleSystem Aura() => new()
    {
        SharedMaterial = Look("Glow", "effects/ring"), Rate = 1.5f, Lifetime = 1.4f, Speed = 0, Size = 4, Facing = ParticleFacing.Ground,
        StartColor = "#3B82F6", SizeOverLife = Curve.Linear((0, 0.2f), (1, 1)), AlphaOverLife = Curve.Linear((0, 1), (1, 0)),
    };

    static LineRenderer Dots()
    {
        var material = Look("Particle", "lines/dots");
        // Changes this material only, since Look makes a new one on each call.
        material.SetTextureScale(new(22, 1));
        // 49 points for 48 steps: the last falls on the first and closes the ring.
        var ring = new Vector3[49];
        for (int i = 0; i < ring.Length; i++)
            ring[i] = new(MathF.Cos(i * MathF.Tau / 48), 0, MathF.Sin(i * MathF.Tau / 48));
        return new() { SharedMaterial = material, Points = ring, IsLocal = true, Width = 0.12f };
    }

    /// <summary>
    /// One turn in two seconds. The 17th key repeats the first in value and slope, so the loop runs
    /// on smoothly. Each axis needs the derivative of its own function, hence -sin for cos.
    /// </summary>
    static AnimationClip Round() => new("Round", 2, loops: true)
    {
        { "Head", Channel.X, new Curve([.. Enumerable.Range(0, 17).Select(i => Wave(i, MathF.Cos, x => -MathF.Sin(x)))]) },
        { "Head", Channel.Y, new Curve([.. Enumerable.Range(0, 17).Select(i => Wave(i, MathF.Sin, MathF.Cos))]) },
    };

    /// <summary>
    /// A step is an eighth of a second and a sixteenth of a turn, so the angle grows by pi each
    /// second, and the slope must be multiplied by that to be per second. Step 4 on X gives time
    /// 0.5, value 0 and slope -3.14.
    /// </summary>
    static CurveKey Wave(int step, Func<float, float> value, Func<float, float> slope)
    {
        float angle = step * MathF.Tau / 16;
        return new(step / 8f, value(angle), slope(angle) * MathF.PI, slope(angle) * MathF.PI);
    }

    internal static Material Look(string shader, string texture) => new(shader) { MainTexture = Assets.Texture(texture) };
}
