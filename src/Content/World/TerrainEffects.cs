/*
 * Builds one-shot particle effects as small object trees. Each public method makes its particle
 * systems, which pass through Burst for the settings they share, and hands them to Effect, which
 * puts each on a child of a new root. The root destroys itself by watching the first system alone,
 * so the order of arguments matters. Two of the effects also get a positional sound on the root.
 */
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Effects of breaking ground. Sizes are for an explosion with a radius of one unit. Callers scale the copies.</summary>
public static class TerrainEffects
{
    /// <summary>For cubes that were hit, and for craters.</summary>
    public static SceneObject CubeDust() => Effect("CubeDust", Dust(18, speed: 13), Debris(26, speed: 15));

    /// <summary>For a single cube that broke.</summary>
    public static SceneObject CubeDustDestroyed() =>
        Effect("CubeDustDestroyed", Dust(5, speed: 1.6f), Debris(10, speed: 6)).With(Sound("build/cube-crumbled", 0.5f, 4, 40));

    /// <summary>
    /// Smoke has to come first: its particles live up to 2.6, against 1.1 for sparks, 0.7 for fire
    /// and 0.22 for the flash. With another system in front, the root would go while smoke is still
    /// visible.
    /// </summary>
    public static SceneObject Explosion() => Effect("Explosion", Smoke(), Fire(), Flash(), Sparks())
        .With(Sound("world/explosion", 1, 10, 120));

    /// <summary>
    /// The burst is delayed to 0.12, which must stay within the duration of 0.2 set by Burst.
    /// Negative gravity makes the smoke rise, and its alpha starts at 0 so that it fades in behind
    /// the fire.
    /// </summary>
    static ParticleSystem Smoke() => Burst(new()
    {
        SharedMaterial = Look("Particle", "smoke"), Bursts = [new(0.12f, 14, 16)], Lifetime = new(1.4f, 2.6f), Speed = new(4, 13),
        Size = new(1, 1.6f),
        Shape = EmitterShape.Ball, Radius = 1, Drag = 2, Gravity = -3, StartColor = "#6B6058D0", EndTint = "#FFFFFF",
        SizeOverLife = Curve.Linear((0, 0.4f), (1, 1.7f)), AlphaOverLife = Curve.Smooth((0, 0), (0.15f, 0.9f), (0.5f, 0.5f), (1, 0)),
    });

    static ParticleSystem Fire() => Burst(new()
    {
        SharedMaterial = Look("Glow", "flame-white"), Bursts = [new(0, 22, 26)], Lifetime = new(0.3f, 0.7f), Speed = new(5, 17),
        Size = new(0.6f, 1.1f),
        Shape = EmitterShape.Ball, Radius = 0.5f, Drag = 5, Gravity = -4, StartColor = "#FFC76E", EndTint = "#FF3A08",
        SizeOverLife = Curve.Smooth((0, 0.5f), (0.25f, 1), (1, 0.3f)), AlphaOverLife = Curve.Smooth((0, 1), (0.5f, 0.8f), (1, 0)),
    });

    /// <summary>
    /// A single particle that stands still and only fades, hence the burst of exactly one and the
    /// speed of 0.
    /// </summary>
    static ParticleSystem Flash() => Burst(new()
    {
        SharedMaterial = Look("Glow", "glow"), Bursts = [new(0, 1, 1)], Lifetime = 0.22f, Speed = 0, Size = 4.5f, StartColor = "#FFE6B4",
        AlphaOverLife = Curve.Linear((0, 1), (1, 0)),
    });

    /// <summary>
    /// Positive gravity pulls sparks down, unlike smoke and fire.
    /// </summary>
    static ParticleSystem Sparks() => Burst(new()
    {
        SharedMaterial = Look("Glow", "spark"), Bursts = [new(0, 24, 30)], Lifetime = new(0.5f, 1.1f), Speed = new(10, 22),
        Size = new(0.04f, 0.08f),
        Shape = EmitterShape.Ball, Drag = 1, Gravity = 14, Facing = ParticleFacing.Flight, StartColor = "#FFD080",
    });

    /// <summary>
    /// Speed is the upper limit and 30 percent of it the lower one: CubeDust passes 18 and 13,
    /// which gives 18 to 20 particles at speeds from 3.9 to 13.
    /// </summary>
    static ParticleSystem Dust(int count, float speed) => Burst(new()
    {
        SharedMaterial = Look("Particle", "smoke"), Bursts = [new(0, count, count + 2)], Lifetime = new(1, 2),
        Speed = new(speed * 0.3f, speed),
        Size = new(0.8f, 1.4f), Shape = EmitterShape.Ball, Radius = 0.5f, Drag = 3, Gravity = -2, StartColor = "#D8C8A8A0",
        SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.6f)), AlphaOverLife = Curve.Smooth((0, 0), (0.08f, 1), (0.5f, 0.6f), (1, 0)),
    });

    /// <summary>Small cubes that fly up and fall.</summary>
    static ParticleSystem Debris(int count, float speed) => Burst(new()
    {
        SharedMaterial = new("Particle"), Bursts = [new(0, count, count + 6)], Lifetime = new(0.9f, 1.7f), Speed = new(speed * 0.4f, speed),
        Size = new(0.06f, 0.19f), Direction = Vector3.UnitY, Angle = 65, Radius = 1, Gravity = 20, TurnSpeed = new(-500, 500),
        Facing = ParticleFacing.Cube,
        StartColor = "#85725B", SizeOverLife = Curve.Linear((0, 1), (0.8f, 1), (1, 0)),
    });

    /// <summary>All particles at the same time, with random rotation.</summary>
    static ParticleSystem Burst(ParticleSystem system)
    {
        (system.Rate, system.Duration, system.Loops, system.Turn) = (0, 0.2f, false, new(0, 360));
        // These four values replace whatever the caller's initializer set, so a different rate or
        // duration has to be assigned after this call.
        return system;
    }

    /// <summary>
    /// It stays silent until something plays it, because templates and their copies must not sound
    /// merely by starting.
    /// </summary>
    static AudioSource Sound(string name, float volume, float near, float far) => new()
    {
        Clip = Assets.Sound(name), PlaysOnStart = false, SpatialBlend = 1, Volume = volume, MinDistance = near, MaxDistance = far,
    };

    /// <summary>
    /// At least one system is required, since the first is indexed without a check.
    /// </summary>
    static SceneObject Effect(string name, params ParticleSystem[] systems)
    {
        // The first system lasts longest.
        var effect = new SceneObject(name) { Components = { new DestroyOnParticleSystemFinish { System = systems[0] } } };
        foreach (var system in systems)
            effect.Children.Add(new SceneObject(name) { Components = { system } });
        return effect;
    }

    /// <summary>
    /// Each call makes a new material, so effects with the same texture still don't share one.
    /// </summary>
    static Material Look(string shader, string texture) => new(shader) { MainTexture = Assets.Texture($"effects/{texture}") };
}
