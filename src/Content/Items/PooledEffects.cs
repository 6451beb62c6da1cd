/*
 * Builds the pools for hit effects and for the modifiers that avatars wear. All lists them, and
 * builders such as Impact, Burning or Frozen assemble an object tree and return the component on
 * its topmost object. Of then names that object after its kind and makes the component the pool's
 * template. Sparks, Stream and Body prepare particle systems, while Worn and Voice add sounds and
 * hang the parts below a modifier. Nothing is cached apart from the two curves, so another call of
 * All builds new templates.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// What hits and spells look like; copies of it are kept ready. Whoever brings such a thing to life adds his component to its topmost
/// object and names that as the pool's template.
/// </summary>
static class PooledEffects
{
    /// <summary>
    /// Two courses of opacity over a particle's life: fades stays at 0.9 or above for the first
    /// half and then drops to 0, while swells starts invisible, peaks after a fifth of the life and
    /// dies away.
    /// </summary>
    static readonly Curve fades = Curve.Linear((0, 1), (0.5f, 0.9f), (1, 0)), swells = Curve.Smooth((0, 0), (0.2f, 1), (1, 0));

    /// <summary>
    /// The number after the kind is the pool size. Bullet hits get up to 20 copies because many can
    /// be visible at once, while a modifier gets 2.
    /// </summary>
    internal static List<Pool> All() =>
    [
        Of(PoolEnums.NormalBulletSparks, 12, Impact("#9CE8FF", count: 9, speed: 5, size: 0.1f)),
        Of(PoolEnums.StrongBulletSparks, 20, Impact("#FFD080", count: 12, speed: 7, size: 0.12f)),
        Of(PoolEnums.VehicleBulletImpact, 8, Burst("spark", "#FFB060", count: 14, speed: 8, size: 0.09f)),
        Of(PoolEnums.AvatarBulletImpact, 20, Burst("star", "#FFE9A0", count: 6, speed: 4, size: 0.24f)),
        Of(PoolEnums.HealRaySparks, 4, Stream("plus", "#3AFF85", rate: 16, size: 0.2f, rises: 0.8f, spread: 0.15f).Object.Add(new OneShotPooledParticleSystem())),
        Of(PoolEnums.XP, 4, Experience()),

        Of(PoolEnums.BurningModifier, 2, Burning()),
        Of(PoolEnums.MutantModifier, 2, Worn(new MutantModifier { Blink = BlinkType.Poison }, "player/grow", "world/oculus",
            Body(Stream("swirl", "#8CF04A", rate: 12, size: 0.8f, rises: 1.1f, spread: 0.5f)), Shine("#7CF04A"))),
        Of(PoolEnums.PoisonModifier, 2, Worn(new ParticleModifier { Bone = BodyData.PartIndex.Head, Blink = BlinkType.Poison, StaysBehind = true }, "player/poisoned", null,
            Stream("bubble", "#5FD03A", rate: 22, size: 0.34f, rises: 0.9f, spread: 0.6f))),
        Of(PoolEnums.FrozenModifier, 2, Frozen()),
        Of(PoolEnums.NinjaRunModifier, 2, Running()),
        Of(PoolEnums.MouseModifier, 2, Resizing(0.25f)),
        Of(PoolEnums.GrowthModifier, 2, Resizing(2)),
        Of(PoolEnums.InvulnerabilityModifier, 2, Bubble()),
    ];

    /// <summary>
    /// Expects a component of the topmost object, since naming and pooling work on that component's
    /// object. A component of a child would give the pool just that part of the tree.
    /// </summary>
    static Pool Of(PoolEnums kind, int size, Component template)
    {
        // A bare component gets an object of its own, so that there is something to name below.
        // Components that a builder has already attached keep theirs.
        if (template.Object is null)
            _ = new SceneObject("") { Components = { template } };
        template.Object!.Name = kind.ToString();
        return new() { PoolType = kind, PoolSize = size, Template = template };
    }

    /// <summary>
    /// Add hands back the component it has added, so the result is the OneShotPooledParticleSystem
    /// and not the particle system beside it. That is the one the pool needs as its template.
    /// </summary>
    static OneShotPooledParticleSystem Burst(string texture, Color color, int count, float speed, float size) =>
        new SceneObject("") { Components = { Sparks(texture, color, count, speed, size) } }.Add(new OneShotPooledParticleSystem());

    /// <summary>Sparks, and a puff of dust that is seen against walls and sand alike.</summary>
    static OneShotPooledParticleSystem Impact(Color color, int count, float speed, float size)
    {
        // The sparks' object is the topmost one, and the dust is added below it. For a count of 9,
        // Sparks asks for a burst of 9 to 9 + 9 / 3 = 12.
        var impact = Burst("spark", color, count, speed, size);
        var puff = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/dust") }, StartColor = "#EDE6D8D0", Rate = 0, Bursts = [new(0, 4)], Duration = 0.5f, Loops = false, PlaysOnStart = false,
            Angle = 35, Speed = new(0.4f, 1.6f), Drag = 2, Lifetime = new(0.3f, 0.5f), Size = new(0.25f, 0.45f), Turn = new(0, 360), SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.3f)), AlphaOverLife = fades,
        };
        // As a child, the puff is placed and copied together with the sparks. It has its own
        // object because it differs from them in material, angle, drag and size.
        impact.Object.Children.Add(new SceneObject("Puff") { Components = { puff } });
        return impact;
    }

    /// <summary>All at once, back along the way of what has hit.</summary>
    internal static ParticleSystem Sparks(string texture, Color color, int count, float speed, float size) => new()
    {
        SharedMaterial = texture == "spark" ? Kit.Glow(texture, Color.White) : new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = 0, Bursts = [new(0, count, count + count / 3)], Duration = 0.6f, Loops = false,
        Angle = 50, Speed = new(speed * 0.3f, speed), Lifetime = new(0.2f, 0.6f), Size = new(size * 0.6f, size), Gravity = 10, AlphaOverLife = fades,
        Facing = texture == "spark" ? ParticleFacing.Flight : ParticleFacing.Camera, Turn = new(0, 360),
    };

    /// <summary>
    /// Returns the particle system instead of the object that EffectTemplates builds around it.
    /// Callers reach that object through the system's Object property, to move it or to hang it
    /// below something.
    /// </summary>
    internal static ParticleSystem Stream(string texture, Color color, float rate, float size, float rises, float spread) =>
        EffectTemplates.Stream("", texture, color, rate, size, rises, spread, grows: 1).Get<ParticleSystem>()!;

    /// <summary>
    /// Negative gravity lets the lights float upwards out of a ball of radius 0.5.
    /// </summary>
    static AvatarPooledXPParticles Experience() => new SceneObject("")
    {
        Components =
        {
            new ParticleSystem
            {
                SharedMaterial = Kit.Glow("twinkle", Color.White), StartColor = "#FFD34D", Duration = 1, Loops = false, PlaysOnStart = false, Lifetime = new(0.8f, 1.2f),
                Shape = EmitterShape.Ball, Radius = 0.5f, Speed = new(0.2f, 0.8f), Gravity = -1.6f, Size = new(0.12f, 0.26f), AlphaOverLife = swells,
            },
        },
    }.Add(new AvatarPooledXPParticles());

    /// <summary>Out of all parts of a body that stands there.</summary>
    static ParticleSystem Body(ParticleSystem system)
    {
        (system.Shape, system.BoxSize) = (EmitterShape.Box, new(1, 1.4f, 0.9f));
        // Lifts the emitter from the feet to the middle of the body: a box 1.4 high around 0.85
        // reaches from 0.15 to 1.55.
        system.Object!.At(0, 0.85f);
        return system;
    }

    static ParticleModifier Burning()
    {
        // The streams for flames and sparks both pass through Body, so they leave the same box
        // around the avatar.
        var flames = Body(Stream("flame", "#FFC76E", rate: 80, size: 0.75f, rises: 1.3f, spread: 0));
        flames.Lifetime = new(0.35f, 0.75f);
        (flames.Turn, flames.TurnSpeed, flames.EndTint) = (new(-15, 15), default, "#FF5A2A");
        var sparks = Body(Stream("spark", "#FFD080", rate: 16, size: 0.07f, rises: 2.6f, spread: 0));
        // Replaces the material from Stream with the glowing one, which Sparks also picks for this
        // texture.
        sparks.SharedMaterial = Kit.Glow("spark", Color.White);
        // Body has lifted both systems by 0.85. The sparks now hang below the flames and inherit
        // that height, so their own offset goes back to zero; otherwise they would start at 1.7.
        flames.Object!.Children.Add(sparks.Object!.At(0, 0));
        return Worn(new ParticleModifier { StaysBehind = true, Afterglow = 0.3f }, "player/burning", "ambient/fire", flames, Shine("#FF9A3C").At(0, 1));
    }

    static ParticleModifier Frozen()
    {
        // Collects the crystals under one transform, so that the modifier can handle them together
        // as its Shell.
        var ice = new SceneObject("Ice");
        // Position on the ground, height and lean in degrees of six crystals that stand around the
        // avatar.
        foreach (var (x, z, height, lean) in ((float, float, float, float)[])[(0.3f, 0.22f, 0.62f, 14), (-0.34f, 0.16f, 0.5f, -18), (0.1f, -0.32f, 0.7f, 4), (-0.16f, 0.36f, 0.34f, -6), (0.42f, -0.14f, 0.36f, 26), (-0.38f, -0.24f, 0.42f, -22)])
        {
            // The crystal turns around its own center before it moves to its place. Half the
            // height minus 0.06 sinks its foot slightly into the ground: the first one, 0.62 high,
            // has its center at 0.25 and reaches from -0.06 to 0.56 before leaning. Its yaw comes
            // from x, 30 degrees for 0.3, so that the crystals don't all face the same way.
            var crystal = Kit.Glass("Crystal", Toy.Join(Form.Box(Color.White, 0.26f, height, 0.26f, 0.05f).Turn(yaw: x * 100).Turn(roll: -lean).At(x, height / 2 - 0.06f, z)), "#BFE8FFB0");
            ice.Children.Add(crystal);
        }
        // The ice is handed over twice: as Shell for the modifier to refer to, and as the last
        // argument, which hangs it in the tree. Without the latter it would not be part of the
        // template.
        return Worn(new ParticleModifier { Blink = BlinkType.Frozen, Shell = ice.Transform }, "player/frozen", null,
            Body(Stream("snowflake", "#DFF4FF", rate: 14, size: 0.24f, rises: 0.5f, spread: 0.6f)), ice);
    }

    /// <summary>Hangs what an avatar wears below the component that knows when.</summary>
    /// <param name="start">Heard when it begins.</param>
    /// <param name="loop">Heard as long as it lasts.</param>
    static T Worn<T>(T modifier, string start, string? loop, ParticleSystem particles, params ReadOnlySpan<SceneObject> more) where T : ParticleModifier
    {
        (modifier.StartSound, modifier.Particles) = (Assets.Sound(start), particles);
        // Attaches the modifier to the topmost object, so Of finds it there and creates no other.
        // The start sound is a clip on the modifier, whereas the loop has a source of its own.
        var worn = new SceneObject("") { Components = { modifier, Voice(loop) }, Children = { particles.Object! } };
        // Lights and shells come this way; they follow the avatar's effect as further children.
        foreach (var thing in more)
            worn.Children.Add(thing);
        return modifier;
    }

    /// <summary>
    /// A point of light for modifiers that glow; callers may still move it, as Burning does to
    /// height 1.
    /// </summary>
    static SceneObject Shine(Color color) => new("Shine") { Components = { new Light { Color = color, Range = 4, Intensity = 0.9f } } };

    /// <summary>A ribbon behind the back, and the wind of his speed.</summary>
    static NinjaRunModifier Running()
    {
        // The same source goes to the modifier as SoundEffect and onto the topmost object below,
        // so the modifier controls a source that is copied with it.
        var wind = new AudioSource { Clip = Assets.Sound("ambient/wind"), Loop = true, SpatialBlend = 1, Volume = 0.4f, MinDistance = 2, MaxDistance = 20 };
        var ribbon = new TrailRenderer { SharedMaterial = Projectiles.Ribbon("#B48CFF"), Lifetime = 0.6f, Edge = Vector3.UnitY };
        var running = new NinjaRunModifier { TrailRenderer = ribbon, StartWidth = 1, EndWidth = 0.3f, TrailHeight = 0.9f, SoundEffect = wind };
        // The ribbon sits on a child, which can be placed at a height without moving the topmost
        // object.
        _ = new SceneObject("") { Components = { running, wind }, Children = { new SceneObject("Trail") { Components = { ribbon } } } };
        return running;
    }

    /// <summary>
    /// Serves shrinking and growing alike: 0.25 makes a quarter of the size and 2 the double. Both
    /// sounds are set in either case.
    /// </summary>
    static SizeModifier Resizing(float size)
    {
        var modifier = new SizeModifier { TargetSize = size, GrowSound = Assets.Sound("player/grow"), ShrinkSound = Assets.Sound("player/shrink") };
        _ = new SceneObject("") { Components = { modifier, Voice(null) } };
        return modifier;
    }

    static InvulnerabilityModifier Bubble()
    {
        // The sphere is a child with its own scale, so the 2.5 does not affect the object that
        // carries the modifier and the voice.
        var ball = new SceneObject("Ball")
        {
            Transform = { LocalPosition = new(0, 0.4f, 0), LocalScale = new(2.5f) },
            Components = { new MeshFilter { Mesh = Shapes.Sphere(24, 16) }, new MeshRenderer { SharedMaterial = EffectTemplates.Force(rim: 2.2f), Shadows = ShadowMode.Off } },
        };
        Color[] colors = [Paint.TeamBlue, Paint.TeamRed, Paint.TeamGreen, Paint.TeamYellow, Paint.White, "#BFE8FF"];
        // The effect sits beside the renderer that it colors, and the modifier refers to it from
        // the object above. Every color is given an opacity of 0.75, so the avatar inside stays
        // visible.
        var effect = ball.Add(new InvulnerabilityBubble { MeshRenderer = ball.Get<MeshRenderer>()!, TeamColors = Array.ConvertAll(colors, color => color.WithAlpha(0.75f)) });
        var bubble = new InvulnerabilityModifier { Effect = effect, StartSound = Assets.Sound("player/respawn") };
        _ = new SceneObject("") { Components = { bubble, Voice(null) }, Children = { ball } };
        return bubble;
    }

    /// <summary>
    /// Without a loop the source has no clip, does not repeat and does not start, but it still
    /// exists on the object. With one it plays from the start until something stops it.
    /// </summary>
    static AudioSource Voice(string? loop) => new()
    {
        Clip = loop is null ? null : Assets.Sound(loop), Loop = loop is not null, PlaysOnStart = loop is not null, Volume = 0.5f, SpatialBlend = 1, MinDistance = 2, MaxDistance = 30,
    };
}
