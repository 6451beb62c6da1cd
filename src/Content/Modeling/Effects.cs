using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Building blocks for effects: particles, light and smoke.</summary>
static class Effects
{
    static readonly Curve fades = Curve.Smooth((0, 0), (0.15f, 1), (1, 0)), fadesOut = Curve.Linear((0, 1), (0.5f, 0.9f), (1, 0));
    static readonly Shader force = Shader.Register("Shield", ShaderText.Read(typeof(Effects), "Shield"), ShaderState.Fade);

    /// <summary>Continues until it is stopped.</summary>
    internal static SceneObject Stream(string name, string texture, Color color, float rate, float size, float rises, float spread,
        float grows) => new(name)
    {
        Components =
        {
            new ParticleSystem
            {
                SharedMaterial = new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = rate,
                Lifetime = new(1.2f, 2),
                Speed = new(rises * 0.7f, rises * 1.3f),
                Size = new(size * 0.6f, size), Direction = Vector3.UnitY, Angle = 12, Radius = spread, Turn = new(0, 360),
                TurnSpeed = new(-25, 25),
                SizeOverLife = Curve.Linear((0, 0.5f), (1, grows)), AlphaOverLife = fades,
            },
        },
    };

    /// <inheritdoc cref="Stream(string, string, Color, float, float, float, float, float)"/>
    internal static ParticleSystem Stream(string texture, Color color, float rate, float size, float rises, float spread) =>
        Stream("", texture, color, rate, size, rises, spread, grows: 1).Get<ParticleSystem>()!;

    internal static SceneObject Once(string name, string texture, Color color, int count, float speed, float size, float gravity)
    {
        var burst = Burst(texture, color, count, speed, size, gravity);
        return new(name) { Components = { burst, new DestroyOnParticleSystemFinish { System = burst } } };
    }

    internal static ParticleSystem Burst(string texture, Color color, int count, float speed, float size, float gravity) => new()
    {
        SharedMaterial = new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = 0,
        Bursts = [new(0, count, count + count / 4)], Duration = 0.2f, Loops = false,
        Lifetime = new(0.8f, 1.4f), Speed = new(speed * 0.4f, speed), Size = new(size * 0.5f, size), Shape = EmitterShape.Ball,
        Radius = 0.45f, Drag = 1.5f, Gravity = gravity,
        TurnSpeed = gravity > 0 ? new(-200, 200) : default, SizeOverLife = Curve.Linear((0, 1), (1, 0.3f)), AlphaOverLife = fades,
    };

    /// <summary>All at the same time, back to where the hit came from.</summary>
    internal static ParticleSystem Sparks(string texture, Color color, int count, float speed, float size) => new()
    {
        SharedMaterial = texture == "spark" ? Kit.Glow(texture, Color.White)
            : new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = 0,
            Bursts = [new(0, count, count + count / 3)], Duration = 0.6f, Loops = false,
        Angle = 50, Speed = new(speed * 0.3f, speed), Lifetime = new(0.2f, 0.6f), Size = new(size * 0.6f, size), Gravity = 10,
        AlphaOverLife = fadesOut,
        Facing = texture == "spark" ? ParticleFacing.Flight : ParticleFacing.Camera, Turn = new(0, 360),
    };

    /// <summary>
    /// A sphere with this material is clear in the center and bright at its outline. A larger rim makes the outline narrower.
    /// </summary>
    internal static Material Force(float rim)
    {
        var material = new Material(force);
        material.SetFloat("_Rim", rim);
        return material;
    }

    /// <summary>
    /// Adds a pool with the given number of copies ready from the start. <see cref="EnumPoolManager"/> hands them out. The template has to
    /// be the component that callers ask for, on the topmost object.
    /// </summary>
    internal static void Keep(this TemplatePool pool, PoolEnums kind, int size, Component template)
    {
        if (template.Object is null)
            _ = new SceneObject("") { Components = { template } };
        template.Object!.Name = kind.ToString();
        pool.EnumPoolManager.Pools.Add(new() { PoolType = kind, PoolSize = size, Template = template });
    }
}
