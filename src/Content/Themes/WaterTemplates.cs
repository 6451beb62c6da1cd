/*
 * Builds the water object: a large surface, a pane for the underwater camera and three particle
 * systems for splashes. Manager wires them together by handing the same component instances to the
 * controllers and to the scene objects that carry them. The surface starts inactive, the pane's
 * renderer disabled and the particles silent, so nothing shows until a controller or Sea switches
 * it on. Sea builds on Manager for scenes that need water at a fixed level.
 */
using Pavuro.Client.Themes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The sea, from above and below, and its splashes.</summary>
static class WaterTemplates
{
    /// <summary>Edge length in meters, beyond the view distance.</summary>
    const float Size = 2400;

    static readonly int waterLayer = LayerUtil.GetLayerNumber(LayerFlags.Water);

    /// <summary>For scenes without a world that would set the water level.</summary>
    internal static WaterPlaneManager Sea(float level)
    {
        // The result is the component, not its object; the copied Water object is reached through
        // it. Level and color are assigned before IsActive, so the water has both when it is
        // switched on.
        var sea = Manager().Copy().Get<WaterPlaneManager>()!;
        (sea.WaterLevel, sea.WaterColor, sea.IsActive) = (level, new(0.16f, 0.52f, 0.72f), true);
        return sea;
    }

    internal static SceneObject Manager()
    {
        // This instance is used twice, as a component of the Surface object and as the renderer of
        // WaterSurface. A second renderer in either place would separate the material that is
        // shown from the one that is controlled.
        var renderer = new MeshRenderer { SharedMaterial = WaterSurface.CreateMaterial(Assets.Texture("water/normal")),
            Shadows = ShadowMode.Off };
        var surface = new WaterSurface { Renderer = renderer };
        var pane = new MeshRenderer { SharedMaterial = WaterSurface.CreatePaneMaterial(), Shadows = ShadowMode.Off, Enabled = false };
        var (rings, drops, spray) = (Rings(), Drops(), Spray());
        var splash = new SplashController { WaterRingParticles = rings, WaterSplashParticles = drops, WaterPillarParticles = spray,
            SplashSound = Assets.Sound("player/splash") };
        return new("Water")
        {
            Components = { splash, new WaterPlaneManager { Surface = surface, UnderwaterCameraPlane = pane, Splash = splash } },
            Children =
            {
                new SceneObject("Surface")
                {
                    // Only X and Z are stretched to the edge length; Y stays 1 because the plate
                    // is flat.
                    Layer = waterLayer, ActiveSelf = false, Transform = { LocalScale = new(Size, 1, Size) },
                    Components = { new MeshFilter { Mesh = Shapes.Plate }, renderer, surface },
                },
                new SceneObject("Pane") { Layer = waterLayer, Components = { new MeshFilter { Mesh = Shapes.Plate }, pane } },
                rings.Object, drops.Object, spray.Object,
            },
        };
    }

    /// <summary>
    /// Rings lie on the ground and don't move. They fade in during the first tenth of their life,
    /// 0.18 of 1.8 seconds, and then fade out until the end.
    /// </summary>
    static ParticleSystem Rings() => In("Rings", new()
    {
        SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/ripple") }, StartColor = "#FFFFFFB0",
        Facing = ParticleFacing.Ground,
        Lifetime = 1.8f, Speed = 0, Size = new(2.6f, 3.2f), Turn = new(0, 360), SizeOverLife = Curve.Smooth((0, 0.25f), (1, 1)),
        AlphaOverLife = Curve.Smooth((0, 0), (0.1f, 1), (1, 0)),
    });

    /// <summary>
    /// Drops stay opaque for 70% of their life, which is 0.42 seconds for the shortest and 0.77 for
    /// the longest.
    /// </summary>
    static ParticleSystem Drops() => In("Drops", new()
    {
        SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/soft") }, Direction = Vector3.UnitY, Angle = 38,
        Radius = 0.4f, Gravity = 14,
        Lifetime = new(0.6f, 1.1f), Size = new(0.1f, 0.24f), AlphaOverLife = Curve.Linear((0, 1), (0.7f, 1), (1, 0)),
    });

    /// <summary>
    /// A splash that stays in place for a moment. It is heavy, because otherwise fast objects would pull it up into a column.
    /// </summary>
    static ParticleSystem Spray() => In("Spray", new()
    {
        SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/splash") }, Direction = Vector3.UnitY, Angle = 18,
        Gravity = 36,
        Lifetime = new(0.35f, 0.6f), Size = new(1, 1.6f), Turn = new(-30, 30), SizeOverLife = Curve.Smooth((0, 0.4f), (0.4f, 1), (1, 1.1f)),
        AlphaOverLife = Curve.Smooth((0, 0.9f), (0.5f, 0.8f), (1, 0)),
    });

    /// <summary>
    /// Turns off steady emission and automatic start, whatever the caller has set, so particles
    /// come only on request. The new object isn't returned, because callers reach it through the
    /// Object property of the particles.
    /// </summary>
    static ParticleSystem In(string name, ParticleSystem particles)
    {
        (particles.Rate, particles.PlaysOnStart) = (0, false);
        _ = new SceneObject(name) { Components = { particles } };
        return particles;
    }
}
