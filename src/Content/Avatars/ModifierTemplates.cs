/*
 * Builds the templates for modifier effects, for experience particles and for some shared particle
 * streams, and puts them all in the pool. Most modifiers go through Show in Fill, which sets their
 * types, names their object and adds a pool for them; the shield and the shared streams have
 * properties of their own. Each builder returns the controlling component, already attached to an
 * object with its sounds, particles and meshes, because Show needs that object. Worn does this for
 * the modifiers based on ParticleModifier.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Modifier = Pavuro.Model.AvatarModifierPackageType;

namespace Pavuro.Content;

/// <summary>The effects of modifiers on avatars: fire, ice, shields and spells.</summary>
static class ModifierTemplates
{
    /// <summary>
    /// Opacity over a particle's life: full after a fifth of it, then fading to nothing.
    /// </summary>
    static readonly Curve swells = Curve.Smooth((0, 0), (0.2f, 1), (1, 0));

    internal static void Fill(TemplatePool pool)
    {
        pool.ParticleFluffySmoke = Effects.Stream("FluffySmoke", "smoke", "#EDEDF0C0", rate: 9, size: 1.1f, rises: 1.4f,
            spread: 0.15f, grows: 2.2f);
        pool.PoisonParticles = Effects.Stream("Poison", "bubble", "#7CE05A", rate: 14, size: 0.28f, rises: 0.9f, spread: 0.4f, grows: 1.3f);
        pool.HealingParticles =
            new("Healing") { Components = { Effects.Burst("plus", "#5CF2A0", count: 12, speed: 1.2f, size: 0.3f, gravity: -1.5f) } };
        pool.ShieldModifier = Shield();
        pool.BlinkerDefaultMaterial = new("UnlitFade") { Color = "#FFB22480" };

        // Doesn't go through Show, because these particles are no AvatarModifier and have no
        // types.
        pool.Keep(PoolEnums.XP, 4, Experience());
        // Both types share one template. The first type names it, and is the one that the test
        // scene shows.
        Show([Modifier.Fire, Modifier.FlamerBurn], Burning(), PoolEnums.BurningModifier);
        Show([Modifier.Mutant], Worn(new MutantModifier { Blink = BlinkType.Poison }, "player/grow", "world/oculus",
            Body(Effects.Stream("swirl", "#8CF04A", rate: 12, size: 0.8f, rises: 1.1f, spread: 0.5f)), Shine("#7CF04A")),
            PoolEnums.MutantModifier);
        Show([Modifier.Poison], Worn(new ParticleModifier { Bone = BodyData.PartIndex.Head, Blink = BlinkType.Poison, StaysBehind = true },
            "player/poisoned", null, Effects.Stream("bubble", "#5FD03A", rate: 22, size: 0.34f, rises: 0.9f, spread: 0.6f)),
            PoolEnums.PoisonModifier);
        Show([Modifier.Frozen], Frozen(), PoolEnums.FrozenModifier);
        Show([Modifier.NinjaRun], Running(), PoolEnums.NinjaRunModifier);
        Show([Modifier.Shrunken], Resizing(0.25f), PoolEnums.MouseModifier);
        Show([Modifier.Enlarged], Resizing(2), PoolEnums.GrowthModifier);
        Show([Modifier.SpawnProtection], Bubble(), PoolEnums.InvulnerabilityModifier);

        // New modifiers need no pool type: avatars find the template by the type of the modifier.
        void Show(Modifier[] types, AvatarModifier look, PoolEnums? kind = null)
        {
            (look.Types, look.Object!.Name) = (types, types[0].ToString());
            // The builders leave the object's name empty, and the line above fills it in. It needs
            // look.Object, so a builder must attach its modifier to an object before it returns.
            pool.EnumPoolManager.Pools.Add(new() { PoolType = kind, PoolSize = 2, Template = look });
        }
    }

    static AvatarModifier Shield()
    {
        const float Radius = 0.95f;
        const int Segments = 24;
        var hidden = Effects.Force(rim: 5);
        // The last two digits are the opacity: at 00 the ball starts out invisible. The modifier
        // below gets the material's renderer, with 0.7 as its TargetAlpha.
        hidden.SetColor("m_Color", "#7CD0FF00");
        var light = new Material("Particle") { MainTexture = Assets.Texture("effects/beam"), Color = "#68BFF0" };
        // The circle and RotatingShieldLine below must have the same number of segments and the
        // same radius, hence the constants.
        var line = new LineRenderer { Points = Kit.Circle(Segments, Radius), IsLocal = true, Width = 0.1f, SharedMaterial = light };
        // With a rate of 0 the system emits nothing by itself; RotatingShieldLine gets it as its
        // OrbSpawner. Orbs have no speed and an endless life, so they stay in place relative to
        // the ring and turn with it.
        var orbs = new ParticleSystem { SharedMaterial = Kit.Glow("glow", "#7CD0FF"), Rate = 0, Speed = 0,
            Lifetime = float.PositiveInfinity, Size = 0.35f, IsLocal = true };
        var turning = new SceneObject("Ring") { Components = { line, orbs } };
        var ring = new RotatingShieldLine
        {
            LineTransform = turning.Transform, LineRotationSpeed = new(0, 90, 0), OrbSpawner = orbs, Segments = Segments,
            Radius = Radius, Line = line,
        };
        var ball = new SceneObject("Force")
        {
            Transform = { LocalScale = new(2.3f) },
            Components = { new MeshFilter { Mesh = Shapes.Sphere(20, 14) },
                new MeshRenderer { SharedMaterial = hidden, Shadows = ShadowMode.Off } },
        };
        var shield = new ShieldedModifier { ShieldRenderer = ball.Get<MeshRenderer>()!, TargetRimVisibility = 1.5f, TargetAlpha = 0.7f,
            LineRenderer = ring, StartSound = Assets.Sound("player/shield"), HitSound = Assets.Sound("player/shield-hit") };
        // Ring and ball are both raised by 0.4, so that they keep the same center.
        _ = new SceneObject("Shield") { Components = { shield, ring,
            new AudioSource { PlaysOnStart = false, SpatialBlend = 1, MinDistance = 2, MaxDistance = 30 } },
            Children = { turning.At(0, 0.4f), ball.At(0, 0.4f) } };
        return shield;
    }

    static AvatarPooledXPParticles Experience() => new SceneObject("")
    {
        Components =
        {
            new ParticleSystem
            {
                // Emission ends after one second, and the last particles live up to 1.2 seconds
                // more, so an effect can take 2.2 seconds. The negative gravity makes them rise.
                SharedMaterial = Kit.Glow("twinkle", Color.White), StartColor = "#FFD34D", Duration = 1, Loops = false,
                PlaysOnStart = false, Lifetime = new(0.8f, 1.2f),
                Shape = EmitterShape.Ball, Radius = 0.5f, Speed = new(0.2f, 0.8f), Gravity = -1.6f, Size = new(0.12f, 0.26f),
                AlphaOverLife = swells,
            },
        },
    }.Add(new AvatarPooledXPParticles());

    /// <summary>Emits from all parts of a standing body.</summary>
    static ParticleSystem Body(ParticleSystem system)
    {
        (system.Shape, system.BoxSize) = (EmitterShape.Box, new(1, 1.4f, 0.9f));
        // A box 1.4 high around this point reaches from 0.15 to 1.55 above the ground.
        system.Object!.At(0, 0.85f);
        return system;
    }

    static ParticleModifier Burning()
    {
        var flames = Body(Effects.Stream("flame", "#FFC76E", rate: 80, size: 0.75f, rises: 1.3f, spread: 0));
        // Replaces the lifetime that Stream has set. At 80 flames per second that live 0.55
        // seconds on average, about 44 burn at once.
        flames.Lifetime = new(0.35f, 0.75f);
        (flames.Turn, flames.TurnSpeed, flames.EndTint) = (new(-15, 15), default, "#FF5A2A");
        var sparks = Body(Effects.Stream("spark", "#FFD080", rate: 16, size: 0.07f, rises: 2.6f, spread: 0));
        sparks.SharedMaterial = Kit.Glow("spark", Color.White);
        // Body has raised both systems by 0.85. As a child of the flames, the sparks must go back
        // to 0, or they would be at 1.7.
        flames.Object!.Children.Add(sparks.Object!.At(0, 0));
        return Worn(new ParticleModifier { StaysBehind = true, Afterglow = 0.3f }, "player/burning", "ambient/fire", flames,
            Shine("#FF9A3C").At(0, 1));
    }

    static ParticleModifier Frozen()
    {
        var ice = new SceneObject("Ice");
        // Each crystal has x, z, height and lean. The lean has the sign of x and grows with the
        // distance, from 4 degrees at 0.1 to 26 at 0.42, so the crystals spread outwards.
        foreach (var (x, z, height, lean) in ((float, float, float, float)[])[(0.3f, 0.22f, 0.62f, 14), (-0.34f, 0.16f, 0.5f, -18),
            (0.1f, -0.32f, 0.7f, 4), (-0.16f, 0.36f, 0.34f, -6), (0.42f, -0.14f, 0.36f, 26), (-0.38f, -0.24f, 0.42f, -22)])
        {
            // Turned before it is moved, so that it rotates around its own middle and not around
            // the avatar. Its x also serves as a seed for the yaw: 0.3 gives 30 degrees. In the
            // next line, the 0.06 sinks the foot of the crystal into the ground.
            var crystal = Form.Box(Color.White, 0.26f, height, 0.26f, 0.05f).Turn(yaw: x * 100).Turn(roll: -lean);
            ice.Children.Add(Kit.Glass("Crystal", MeshBuilder.Join(crystal.At(x, height / 2 - 0.06f, z)), "#BFE8FFB0"));
        }
        // The ice is passed twice: as the Shell that the modifier controls, and as a child of the
        // modifier's object.
        return Worn(new ParticleModifier { Blink = BlinkType.Frozen, Shell = ice.Transform }, "player/frozen", null,
            Body(Effects.Stream("snowflake", "#DFF4FF", rate: 14, size: 0.24f, rises: 0.5f, spread: 0.6f)), ice);
    }

    /// <summary>Attaches the effects of a modifier to the component that controls them.</summary>
    /// <param name="start">Sound at the start.</param>
    /// <param name="loop">Sound during the effect.</param>
    static T Worn<T>(T modifier, string start, string? loop, ParticleSystem particles, params ReadOnlySpan<SceneObject> more)
        where T : ParticleModifier
    {
        (modifier.StartSound, modifier.Particles) = (Assets.Sound(start), particles);
        // The particles must already be on an object, which becomes a child here. Effects.Stream
        // and Body return such systems.
        var worn = new SceneObject("") { Components = { modifier, Voice(loop) }, Children = { particles.Object! } };
        foreach (var thing in more)
            worn.Children.Add(thing);
        return modifier;
    }

    /// <summary>
    /// The light is at the avatar's feet unless the caller moves it, as Burning does.
    /// </summary>
    static SceneObject Shine(Color color) => new("Shine") { Components = { new Light { Color = color, Range = 4, Intensity = 0.9f } } };

    /// <summary>A trail behind the back, and the sound of the wind.</summary>
    static NinjaRunModifier Running()
    {
        var wind = new AudioSource { Clip = Assets.Sound("ambient/wind"), Loop = true, SpatialBlend = 1, Volume = 0.4f, MinDistance = 2,
            MaxDistance = 20 };
        var ribbon = new TrailRenderer { SharedMaterial = Projectiles.Ribbon("#B48CFF"), Lifetime = 0.6f, Edge = Vector3.UnitY };
        // Wind and ribbon are attached to the objects below, and the modifier controls these same
        // instances. It has its own source instead of Voice, because SoundEffect must refer to it.
        var running = new NinjaRunModifier { TrailRenderer = ribbon, StartWidth = 1, EndWidth = 0.3f, TrailHeight = 0.9f,
            SoundEffect = wind };
        _ = new SceneObject("") { Components = { running, wind }, Children = { new SceneObject("Trail") { Components = { ribbon } } } };
        return running;
    }

    static SizeModifier Resizing(float size)
    {
        // Serves both directions, 0.25 for Shrunken and 2 for Enlarged, so it sets both sounds.
        var modifier = new SizeModifier { TargetSize = size, GrowSound = Assets.Sound("player/grow"),
            ShrinkSound = Assets.Sound("player/shrink") };
        _ = new SceneObject("") { Components = { modifier, Voice(null) } };
        return modifier;
    }

    static InvulnerabilityModifier Bubble()
    {
        var ball = new SceneObject("Ball")
        {
            Transform = { LocalPosition = new(0, 0.4f, 0), LocalScale = new(2.5f) },
            Components = { new MeshFilter { Mesh = Shapes.Sphere(24, 16) },
                new MeshRenderer { SharedMaterial = Effects.Force(rim: 2.2f), Shadows = ShadowMode.Off } },
        };
        Color[] colors = [Paint.TeamBlue, Paint.TeamRed, Paint.TeamGreen, Paint.TeamYellow, Paint.White, "#BFE8FF"];
        // The renderer must already be on the ball, because Get looks for it there. All colors get
        // the same opacity of 0.75, whatever they had before.
        var effect = ball.Add(new InvulnerabilityBubble { MeshRenderer = ball.Get<MeshRenderer>()!,
            TeamColors = Array.ConvertAll(colors, color => color.WithAlpha(0.75f)) });
        var bubble = new InvulnerabilityModifier { Effect = effect, StartSound = Assets.Sound("player/respawn") };
        _ = new SceneObject("") { Components = { bubble, Voice(null) }, Children = { ball } };
        return bubble;
    }

    /// <summary>
    /// Without a loop, the source has no clip and stays silent at the start, but the modifier's
    /// object still has a source with the right distances.
    /// </summary>
    static AudioSource Voice(string? loop) => new()
    {
        Clip = loop is null ? null : Assets.Sound(loop), Loop = loop is not null, PlaysOnStart = loop is not null, Volume = 0.5f,
        SpatialBlend = 1, MinDistance = 2, MaxDistance = 30,
    };
}
