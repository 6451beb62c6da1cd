/*
 * Builds one template for each kind of shot, ray, spark or lasting effect that the game pools. All
 * pairs a PoolEnums kind and a pool size with a component from one of the builders, and Of turns
 * the three into a Pool. The builders return a component, not an object, because the pool's
 * template is a component; the mesh, children and other components that belong to it are reached
 * through its Object. Nothing here plays or places an effect. Bullets come from Shot, hits from
 * Burst and effects that last from Stream, while Ray, Wave, Rocket and Running put together
 * objects of their own.
 */
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// What shots and spells look like; copies of it are kept ready. Whoever brings such a thing to life adds his component to its topmost
/// object and names that as the pool's template.
/// </summary>
static class PooledEffects
{
    /// <summary>
    /// Both run over a particle's life from 0 to 1 and are shared by the systems that use them. The
    /// first starts at full strength, for sparks that must show at once; the second starts from
    /// nothing and peaks at a fifth of the life, so that the XP twinkles do not pop into view.
    /// </summary>
    static readonly Curve fades = Curve.Linear((0, 1), (0.5f, 0.9f), (1, 0)), swells = Curve.Smooth((0, 0), (0.2f, 1), (1, 0));

    /// <summary>
    /// Each call builds new templates. The component passed to Of decides what the template is:
    /// HealRaySparks adds a OneShotPooledParticleSystem to its stream and passes that, while XP
    /// passes its ParticleSystem alone.
    /// </summary>
    internal static List<Pool> All() =>
    [
        Of(PoolEnums.CenterGunBullet, 16, Shot("#7CE0FF", Form.Ball("#BFF2FF", 0.06f).Scale(1, 1, 3.2f).Glowing())),
        Of(PoolEnums.CubeGunBullet, 4, Shot(Paint.Yellow, Form.Box(Paint.Yellow, 0.3f, 0.3f, 0.3f, 0.04f))),
        Of(PoolEnums.SixShooterBullet, 12, Shot("#FFD890", Form.Tube(Paint.Gold, 0.03f, 0.14f, 0.012f).Turn(pitch: -90).Glowing(0.4f))),
        Of(PoolEnums.BazookaBullet, 4, Rocket()),
        Of(PoolEnums.ShotgunBullet, 20, Shot("#FFC890", Form.Ball(Paint.Steel, 0.035f).Glowing(0.5f))),
        Of(PoolEnums.ThrowingStarBullet, 6, Shot("#D8E2EE", Arsenal.ThrowingStar.Mesh)),
        Of(PoolEnums.MultiThrowingStarBullet, 10, Shot("#7CD0FF", Arsenal.ThrowingStar.Mesh)),

        Of(PoolEnums.CubeGunRay, 4, Ray("#8CF060", 0.16f)),
        Of(PoolEnums.RailGunRay, 4, Ray("#7CE0FF", 0.22f)),
        Of(PoolEnums.ImpulseGunRay, 4, Wave()),

        Of(PoolEnums.NormalBulletSparks, 12, Burst("spark", "#9CE8FF", count: 9, speed: 5, size: 0.06f)),
        Of(PoolEnums.SixShooterSparks, 12, Burst("spark", "#FFD080", count: 12, speed: 7, size: 0.07f)),
        Of(PoolEnums.VehicleBulletImpact, 8, Burst("spark", "#FFB060", count: 14, speed: 8, size: 0.09f)),
        Of(PoolEnums.AvatarBulletImpact, 10, Burst("star", "#FFE9A0", count: 6, speed: 4, size: 0.24f)),
        Of(PoolEnums.HealRaySparks, 4, Stream("plus", "#3AFF85", rate: 16, size: 0.2f, rises: 0.8f, spread: 0.15f).Object.Add(new OneShotPooledParticleSystem())),
        Of(PoolEnums.XP, 4, new ParticleSystem
        {
            SharedMaterial = Kit.Glow("twinkle", Color.White), StartColor = "#FFD34D", Duration = 1, Loops = false, PlaysOnStart = false, Lifetime = new(0.8f, 1.2f),
            Shape = EmitterShape.Ball, Radius = 0.5f, Speed = new(0.2f, 0.8f), Gravity = -1.6f, Size = new(0.12f, 0.26f), AlphaOverLife = swells,
        }),

        Of(PoolEnums.BurningModifier, 2, Upright(Stream("flame", "#FFC76E", rate: 36, size: 0.8f, rises: 1.6f, spread: 0.35f))),
        Of(PoolEnums.MutantModifier, 2, Stream("swirl", "#8CF04A", rate: 12, size: 0.8f, rises: 1.1f, spread: 0.5f)),
        Of(PoolEnums.PoisonModifier, 2, Stream("bubble", "#7CE05A", rate: 12, size: 0.24f, rises: 0.9f, spread: 0.35f)),
        Of(PoolEnums.FrozenModifier, 2, Stream("snowflake", "#DFF4FF", rate: 14, size: 0.24f, rises: 1.1f, spread: 0.6f)),
        Of(PoolEnums.NinjaRunModifier, 2, Running()),
        Of(PoolEnums.MouseModifier, 2, Voice("player/shrink")),
        Of(PoolEnums.GrowthModifier, 2, Voice("player/grow")),
        Of(PoolEnums.InvulnerabilityModifier, 2, Kit.Glass("", Toy.Join(Form.Ball(Color.White, 1.15f)), "#FFFFFF38").Get<MeshRenderer>()!),
    ];

    /// <summary>
    /// Takes a component with or without an object, and leaves it as the topmost one's component
    /// under the name of its kind.
    /// </summary>
    static Pool Of(PoolEnums kind, int size, Component template)
    {
        // Components from Shot, Ray, Burst or Running already sit on an object, with the mesh,
        // sparks or ribbon that belong to them. Only bare ones, such as those from Voice or the XP
        // particles, get a new object here.
        if (template.Object is null)
            _ = new SceneObject("") { Components = { template } };
        // Relies on the step above: a component listed in Components knows its Object from then
        // on. The kind's name replaces whatever name the builder gave.
        template.Object!.Name = kind.ToString();
        return new() { PoolType = kind, PoolSize = size, Template = template };
    }

    /// <summary>
    /// Joins the parts into one mesh first, so that the tail is measured over all of them.
    /// </summary>
    static TrailRenderer Shot(Color trail, params ReadOnlySpan<Part> parts) => Shot(trail, Toy.Join(parts));

    /// <summary>Flies with its back forward, as bullets are turned towards whoever fired them.</summary>
    static TrailRenderer Shot(Color trail, Mesh mesh)
    {
        // The tail is 0.8 times as wide as the mesh is along X, so a mesh 0.3 wide gets 0.24.
        // Length along Z does not count: stretching the CenterGunBullet by 3.2 leaves its tail as
        // narrow as before.
        var tail = new TrailRenderer { SharedMaterial = Ribbon(trail), Lifetime = 0.14f, StartWidth = mesh.Bounds.Size.X * 0.8f, Spacing = 0.3f };
        return Toy.Object("", mesh).Add(tail);
    }

    /// <summary>
    /// A Shot with smoke added. The fins are part of the joined mesh, so they widen the tail too.
    /// </summary>
    static TrailRenderer Rocket()
    {
        // The turned profile runs along Y from its tip at 0.34 to its tail at -0.26. The pitch of
        // -90 lays it along Z with the tail at about 0.26, which is why the fins sit at positive
        // Z.
        var rocket = Shot("#FFB060", Form.Turned(Paint.Red, new(0, 0.34f), new(0.07f, 0.2f), new(0.1f, 0.08f), new(0.1f, -0.2f), new(0.06f, -0.26f)).Turn(pitch: -90),
            Form.Tube(Paint.White, 0.104f, 0.08f).Turn(pitch: -90).At(0, 0, -0.02f), Form.Box(Paint.Ink, 0.34f, 0.02f, 0.12f).At(0, 0, 0.2f), Form.Box(Paint.Ink, 0.02f, 0.34f, 0.12f).At(0, 0, 0.2f));
        // Just behind the tail. The stream brings its own object, so a holder around it carries
        // the offset.
        rocket.Object.Children.Add(new SceneObject("Smoke")
        {
            Transform = { LocalPosition = new(0, 0, 0.3f) },
            Children = { Stream("smoke", "#D8D4CCA0", rate: 50, size: 0.5f, rises: 0.3f, spread: 0.05f).Object },
        });
        return rocket;
    }

    /// <summary>From the muzzle to what it has hit, where sparks fly.</summary>
    static LineRenderer Ray(Color color, float width)
    {
        var light = Kit.Glow("beam", Color.White);
        // The material is made white and gets its colour here, as in Wave.
        light.SetColor("_TintColor", color);
        // Two points, start and end, both at the origin until someone sets them.
        var ray = new LineRenderer { SharedMaterial = light, Points = [default, default], Width = width };
        // The new object can be dropped because the ray keeps hold of it through its Object. The
        // sparks need a child of their own, so that they can be moved to the far end without the
        // line.
        _ = new SceneObject("") { Components = { ray }, Children = { new SceneObject("Sparks") { Components = { Sparks("spark", color, count: 16, speed: 6, size: 0.08f) } } } };
        return ray;
    }

    /// <summary>A unit long and wide, opening forward.</summary>
    static MeshRenderer Wave()
    {
        // Four rings, each larger, farther and fainter: scales 0.4, 0.6, 0.8 and 1, at 0.1, 0.4,
        // 0.7 and 1 along Z, with alpha 1, 0.8, 0.6 and 0.4. Scaling comes before moving,
        // otherwise the distances would shrink with the rings.
        var rings = Enumerable.Range(0, 4).Select(i => (Shapes.Quad(new(-1, -1, 0), Vector3.UnitY * 2, Vector3.UnitX * 2),
            Matrix4x4.CreateScale(0.4f + 0.2f * i) * Matrix4x4.CreateTranslation(0, 0, 0.1f + 0.3f * i), Color.White.WithAlpha(1 - 0.2f * i))).ToArray();
        var light = Kit.Glow("ring", Color.White);
        light.SetColor("_TintColor", "#9FD8FF");
        var wave = new MeshRenderer { SharedMaterial = light, Shadows = ShadowMode.Off };
        _ = new SceneObject("") { Components = { new MeshFilter { Mesh = Shapes.Join(rings) }, wave } };
        return wave;
    }

    /// <summary>
    /// Returns the added OneShotPooledParticleSystem, which thereby becomes the template, with the
    /// sparks beside it on the same object. Sparks adds up to a third to the count in whole
    /// numbers: 9 gives 9 to 12, and 14 gives 14 to 18.
    /// </summary>
    static OneShotPooledParticleSystem Burst(string texture, Color color, int count, float speed, float size) =>
        new SceneObject("") { Components = { Sparks(texture, color, count, speed, size) } }.Add(new OneShotPooledParticleSystem());

    /// <summary>All at once, back along the way of what has hit.</summary>
    static ParticleSystem Sparks(string texture, Color color, int count, float speed, float size) => new()
    {
        SharedMaterial = texture == "spark" ? Kit.Glow(texture, Color.White) : new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = 0, Bursts = [new(0, count, count + count / 3)], Duration = 0.6f, Loops = false,
        Angle = 50, Speed = new(speed * 0.3f, speed), Lifetime = new(0.2f, 0.6f), Size = new(size * 0.6f, size), Gravity = 10, AlphaOverLife = fades,
        Facing = texture == "spark" ? ParticleFacing.Flight : ParticleFacing.Camera, Turn = new(0, 360),
    };

    /// <summary>
    /// Hands back the particles instead of their object, which callers still reach through Object.
    /// </summary>
    static ParticleSystem Stream(string texture, Color color, float rate, float size, float rises, float spread) =>
        EffectTemplates.Stream("", texture, color, rate, size, rises, spread, grows: 1).Get<ParticleSystem>()!;

    /// <summary>
    /// Overrides the turn that the stream came with, in place: flames lean at most 15 degrees and
    /// do not spin.
    /// </summary>
    static ParticleSystem Upright(ParticleSystem flames)
    {
        (flames.Turn, flames.TurnSpeed) = (new(-15, 15), default);
        return flames;
    }

    /// <summary>A ribbon behind the back, and the wind of his speed.</summary>
    static AudioSource Running()
    {
        // The wind sits on the topmost object and is the template; the ribbon hangs on a child, so
        // that it can be raised to 0.9 without moving the sound.
        var wind = new AudioSource { Clip = Assets.Sound("ambient/wind"), Loop = true, SpatialBlend = 1, Volume = 0.4f, MinDistance = 2, MaxDistance = 20 };
        var ribbon = new TrailRenderer { SharedMaterial = Ribbon("#B48CFF"), Lifetime = 0.6f, StartWidth = 1, EndWidth = 0.3f, Edge = Vector3.UnitY };
        _ = new SceneObject("") { Components = { wind }, Children = { new SceneObject("Trail") { Transform = { LocalPosition = new(0, 0.9f, 0) }, Components = { ribbon } } } };
        return wind;
    }

    /// <summary>
    /// A new material each time, since the colour is kept in it and must not reach other trails.
    /// </summary>
    static Material Ribbon(Color color) => new("Particle") { MainTexture = Assets.Texture("effects/trail"), Color = color };

    /// <summary>
    /// Silent until someone plays it, so that copies kept ready make no noise when they are made.
    /// </summary>
    static AudioSource Voice(string sound) => new() { Clip = Assets.Sound(sound), PlaysOnStart = false, SpatialBlend = 1, MinDistance = 2, MaxDistance = 30 };
}
