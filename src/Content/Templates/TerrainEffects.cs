/*
 * Builds the dust, debris and explosions of breaking ground as object trees. Each public method
 * chooses its particle systems and passes them to Effect, which puts every one on a child of a
 * common root. All systems burst once and do not loop, and the root carries a component that waits
 * for the first system to finish. The order in which systems are passed therefore matters.
 */
using Pavuro.Client.Foundation;

namespace Pavuro.Content;

/// <summary>What is seen when the ground breaks. Sizes are for a blast of one unit; who copies an effect scales them.</summary>
public static class TerrainEffects
{
    /// <summary>
    /// For dust and smoke: in within the first 8 percent of the life, about 0.14 seconds of 1.8,
    /// then slowly out, so that clouds neither pop up nor vanish at once.
    /// </summary>
    static readonly Curve fades = Curve.Smooth((0, 0), (0.08f, 1), (0.5f, 0.7f), (1, 0));

    /// <summary>Of cubes that were hit, or of a crater.</summary>
    public static SceneObject CubeDust() => Effect("CubeDust", Dust(12, speed: 3), Debris(14, speed: 8));

    /// <summary>Of a single cube that broke.</summary>
    public static SceneObject CubeDustDestroyed() => Effect("CubeDustDestroyed", Dust(5, speed: 1.2f), Debris(9, speed: 5));

    /// <summary>
    /// Smoke, flames, a flash and sparks. The smoke starts 0.05 seconds after the others, yet has
    /// to come first: it can last 2.4 seconds, the sparks only 1.
    /// </summary>
    public static SceneObject Explosion() => Effect("Explosion",
        new ParticleSystem
        {
            SharedMaterial = Look("Particle", "smoke"), Rate = 0, Bursts = [new(0.05f, 12, 14)], Duration = 0.2f, Loops = false, Lifetime = new(1.4f, 2.4f),
            Speed = new(1.5f, 5), Size = new(0.8f, 1.4f), Shape = EmitterShape.Ball, Radius = 0.6f, Drag = 2.5f, Gravity = -1, Turn = new(0, 360),
            TurnSpeed = new(-40, 40), StartColor = "#5A5048C0", EndTint = "#FFFFFF", SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.8f)), AlphaOverLife = fades,
        },
        new ParticleSystem
        {
            SharedMaterial = Look("Glow", "flame-white"), Rate = 0, Bursts = [new(0, 16, 18)], Duration = 0.2f, Loops = false, Lifetime = new(0.3f, 0.6f),
            Speed = new(3, 9), Size = new(0.7f, 1.2f), Shape = EmitterShape.Ball, Radius = 0.3f, Drag = 3, Turn = new(0, 360), StartColor = "#FFC46A",
            EndTint = "#FF4A10", SizeOverLife = Curve.Smooth((0, 0.5f), (0.3f, 1), (1, 0.3f)), AlphaOverLife = Curve.Smooth((0, 1), (0.5f, 0.8f), (1, 0)),
        },
        new ParticleSystem
        {
            SharedMaterial = Look("Glow", "glow"), Rate = 0, Bursts = [new(0, 1, 1)], Duration = 0.2f, Loops = false, Lifetime = 0.25f, Speed = 0, Size = 4,
            StartColor = "#FFE2A8", AlphaOverLife = Curve.Linear((0, 1), (1, 0)),
        },
        new ParticleSystem
        {
            SharedMaterial = Look("Glow", "spark"), Rate = 0, Bursts = [new(0, 20, 26)], Duration = 0.2f, Loops = false, Lifetime = new(0.5f, 1),
            Speed = new(7, 14), Size = new(0.05f, 0.1f), Shape = EmitterShape.Ball, Gravity = 12, Facing = ParticleFacing.Flight, StartColor = "#FFD080",
        });

    /// <summary>
    /// Speed is the upper limit and 0.3 of it the lower, so 3 gives 0.9 to 3. Drag slows the cloud
    /// while negative gravity lets it rise, and it grows from half its size to one and a half.
    /// </summary>
    static ParticleSystem Dust(int count, float speed) => new()
    {
        SharedMaterial = Look("Particle", "dust"), Rate = 0, Bursts = [new(0, count, count + 2)], Duration = 0.1f, Loops = false, Lifetime = new(0.9f, 1.8f),
        Speed = new(speed * 0.3f, speed), Size = new(0.7f, 1.3f), Shape = EmitterShape.Ball, Radius = 0.5f, Drag = 2, Gravity = -0.4f, Turn = new(0, 360),
        TurnSpeed = new(-30, 30), StartColor = "#C9B99AB0", SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.5f)), AlphaOverLife = fades,
    };

    /// <summary>Small cubes that fly up and fall.</summary>
    static ParticleSystem Debris(int count, float speed) => new()
    {
        SharedMaterial = new("Particle"), Rate = 0, Bursts = [new(0, count, count + 6)], Duration = 0.1f, Loops = false, Lifetime = new(0.8f, 1.5f),
        Speed = new(speed * 0.4f, speed), Size = new(0.07f, 0.2f), Direction = Vector3.UnitY, Angle = 70, Radius = 0.5f, Gravity = 16, Turn = new(0, 360),
        TurnSpeed = new(-500, 500), Facing = ParticleFacing.Cube, StartColor = "#8F7F69", SizeOverLife = Curve.Linear((0, 1), (0.8f, 1), (1, 0)),
    };

    /// <summary>
    /// Needs at least one system, as it reads the first without asking. Put a shorter one there and
    /// the effect ends while others are still to be seen.
    /// </summary>
    static SceneObject Effect(string name, params ParticleSystem[] systems)
    {
        // The first lives longest.
        var effect = new SceneObject(name) { Components = { new DestroyOnParticleSystemFinish { System = systems[0] } } };
        // One child for each system, so that scaling or removing the root takes in all of them.
        foreach (var system in systems)
            effect.Children.Add(new SceneObject(name) { Components = { system } });
        return effect;
    }

    /// <summary>
    /// Makes a new material on each call, from a shader's name and a texture under effects.
    /// </summary>
    static Material Look(string shader, string texture) => new(shader) { MainTexture = Assets.Texture($"effects/{texture}") };
}
