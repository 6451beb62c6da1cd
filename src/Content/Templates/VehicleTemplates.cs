/*
 * Builds the templates for drivable objects, their spawner pad and a glowing ground effect, and
 * stores them in a TemplatePool. Fill is the way in and runs one builder for each kind. The
 * hamster wheel, hovercraft and jet packs build their shapes and then go through Vehicle, which
 * adds the bullet impact effect. The hovercraft and jet packs also hang flames from Thrust below
 * themselves. Shapes are plain numbers in local space, so colliders, flames and parts that touch
 * must be changed together.
 */
using Pavuro.Client.Items;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What players drive. The hulls of some are cube models of their builders; here is what belongs to the vehicle itself.</summary>
static class VehicleTemplates
{
    /// <summary>
    /// WorldObjectTemplates.Fill puts cubes only into pool properties that are still null, so a
    /// property set here before it runs keeps its model.
    /// </summary>
    internal static void Fill(TemplatePool pool)
    {
        pool.Add<QBHamsterWheel>(HamsterWheel());
        pool.Add<QBHoverCraft>(HoverCraft());
        // Both jet packs share one geometry and differ only in name and two colors, so a change in
        // JetPack reaches both.
        pool.QBJetPackTemplate = JetPack("JetPack", Paint.Red, Paint.Steel);
        pool.QBJetPackDeluxeTemplate = JetPack("JetPackDeluxe", Paint.Purple, Paint.Gold);
        pool.Add<QBWorldObjectSpawnerVehicle>(Spawner());
        pool.ParticleFX_GroundAura = GroundAura();
    }

    static VehicleBaseObject Vehicle(string name, Collider collider, params ReadOnlySpan<SceneObject> below)
    {
        // With Rate 0 and Emits false the system releases nothing by itself; a burst has to be
        // asked for.
        var sparks = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("spark", "#FFD080"), Rate = 0, Emits = false, Lifetime = new(0.3f, 0.6f), Speed = new(3, 6), Size = new(0.06f, 0.14f),
            Gravity = 9, Angle = 50, Facing = ParticleFacing.Flight,
        };
        var impact = new BulletImpactVisualizer { Kind = PoolEnums.VehicleBulletImpact };
        // The object can be discarded because its components lead back to it. This has to come
        // before the return, which reads impact.Object.
        _ = new SceneObject("Impact") { Components = { sparks, impact } };
        return Kit.Thing(name, new VehicleBaseObject { BulletImpactVisualizer = impact }, collider, [.. below, impact.Object]);
    }

    /// <summary>A cage that rolls with its player inside; its place is its middle.</summary>
    static VehicleBaseObject HamsterWheel()
    {
        // The upper and lower rings have 0.8 of the radius at 0.6 of the height. As 0.8² + 0.6² =
        // 1, they lie on the same sphere as the middle one: 1.16 wide at 0.87 up gives 1.45 again.
        const float Radius = 1.45f;
        var parts = new List<Part> { Form.Ring(Paint.Orange, Radius, 0.11f), Form.Ring(Paint.Orange, Radius * 0.8f, 0.07f).At(0, Radius * 0.6f),
            Form.Ring(Paint.Orange, Radius * 0.8f, 0.07f).At(0, -Radius * 0.6f) };
        // Pitch stands the ring upright, then yaw spreads the four to 0, 45, 90 and 135 degrees. A
        // ring shows on both sides, so 180 would only repeat the first.
        for (int i = 0; i < 4; i++)
            parts.Add(Form.Ring(i % 2 == 0 ? Paint.White : Paint.Yellow, Radius, 0.075f).Turn(pitch: 90).Turn(yaw: i * 45));
        parts.AddRange([Form.Tube(Paint.Red, 0.34f, 0.16f).At(0, Radius), Form.Tube(Paint.Red, 0.34f, 0.16f).At(0, -Radius)]);
        // The collider reaches 0.05 beyond the ring radius. Change it along with Radius.
        return Vehicle("HamsterWheel", new SphereCollider { Radius = 1.5f }, Toy.Object("Ball", [.. parts]));
    }

    static VehicleBaseObject HoverCraft()
    {
        var frame = Toy.Object("Frame",
            Form.Box(Paint.Ink, 1.9f, 0.24f, 2.7f, 0.1f).At(0, -0.32f), Form.Box(Paint.Orange, 1.5f, 0.16f, 2.3f, 0.06f).At(0, -0.14f),
            Form.Box(Paint.Bark, 0.7f, 0.22f, 0.66f, 0.08f).At(0, 0.02f, -0.1f),
            Form.Box(Paint.Bark, 0.7f, 0.62f, 0.18f, 0.07f).Turn(pitch: -10).At(0, 0.3f, -0.44f),
            Form.Tube(Paint.Steel, 0.04f, 0.5f).Turn(pitch: -35).At(0, 0.16f, 0.62f), Form.Ring(Paint.Ink, 0.2f, 0.04f).Turn(pitch: -55).At(0, 0.36f, 0.46f),
            Pod(-0.72f), Pod(0.72f), Form.Ball("#FFF0B0", 0.12f).At(-0.5f, -0.16f, 1.2f).Glowing(0.8f), Form.Ball("#FFF0B0", 0.12f).At(0.5f, -0.16f, 1.2f).Glowing(0.8f));
        // Each flame shares x and y with its pod. A pod 0.7 long around z -1 ends at -1.35, so
        // -1.36 starts the flame just behind it.
        return Vehicle("HoverCraft", Kit.Box(2, 1.2f, 2.8f), new SceneObject("HullRoot") { Children = { frame } },
            Thrust("ThrusterLeft", new(-0.72f, 0.06f, -1.36f)), Thrust("ThrusterRight", new(0.72f, 0.06f, -1.36f)));

        static Part Pod(float x) => Form.Tube(Paint.Steel, 0.2f, 0.7f, 0.26f).Turn(pitch: 90).At(x, 0.06f, -1);
    }

    /// <summary>Burns backward; silent until the vehicle moves.</summary>
    static SceneObject Thrust(string name, Vector3 place, Vector3 angles = default) => new(name)
    {
        Transform = { LocalPosition = place, LocalAngles = angles },
        Components =
        {
            new ParticleSystem
            {
                // The rate is already set, so turning Emits on is enough to light the flame.
                SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/flame") }, Emits = false, Rate = 40, Lifetime = new(0.2f, 0.4f),
                Speed = new(3, 5), Size = new(0.25f, 0.45f),
                Direction = -Vector3.UnitZ, Angle = 6, IsLocal = true, SizeOverLife = Curve.Linear((0, 1), (1, 0.2f)), AlphaOverLife = Curve.Linear((0, 1), (1, 0)),
            },
        },
    };

    static VehicleBaseObject JetPack(string name, Color color, Color trim)
    {
        var model = Toy.Object("Model", Form.Box(Paint.Ink, 0.34f, 0.6f, 0.2f), Tank(-0.25f), Tank(0.25f), Form.Box(trim, 0.9f, 0.09f, 0.3f).At(0, 0.18f),
            Form.Box(trim, 0.9f, 0.09f, 0.3f).At(0, -0.18f),
            Wing().At(0.38f, -0.2f), Wing().Scale(-1, 1, 1).At(-0.38f, -0.2f));
        // Pitch -90 turns the flame's own -Z straight down. The tanks end at -0.58, so -0.62
        // starts it just below each nozzle.
        return Vehicle(name, Kit.Box(1.2f, 1.2f, 0.6f), new SceneObject("JetPackRoot") { Children = { model } },
            Thrust("FlameLeft", new(-0.25f, -0.62f, 0), new(-90, 0, 0)), Thrust("FlameRight", new(0.25f, -0.62f, 0), new(-90, 0, 0)));

        // The outline runs from top to bottom as radius and height. It starts and ends at radius
        // 0, which closes it, and the last point lies higher than the rim, which hollows the
        // nozzle.
        Part Tank(float x) => Form.Turned(color, new(0, 0.56f), new(0.1f, 0.5f), new(0.18f, 0.34f), new(0.2f, 0.1f), new(0.2f, -0.32f), new(0.11f, -0.4f),
            new(0.17f, -0.58f), new(0, -0.52f)).At(x, 0);

        Part Wing() => Form.Cut(trim, 0.06f, new(0, 0.16f), new(0.36f, -0.16f), new(0.34f, -0.28f), new(0, -0.16f));
    }

    static SpawnerObject Spawner()
    {
        // The layers end at slightly different heights, with the base at 0.16, the dark plate at
        // 0.18 and the arrow around 0.19, so that no two faces share a plane.
        var pad = Toy.Object("Pad", Form.Box(Paint.Slate, 3, 0.16f, 3, 0.05f).At(0, 0.08f), Form.Box(Paint.Ink, 2.5f, 0.1f, 2.5f).At(0, 0.13f),
            Form.Ring(Paint.Gold, 1, 0.05f).At(0, 0.18f),
            Corner(0), Corner(90), Corner(180), Corner(270), Form.Cut(Paint.Gold, 0.06f, new(0, 0.5f), new(0.4f, 0), new(0.16f, 0), new(0.16f, -0.42f),
            new(-0.16f, -0.42f), new(-0.16f, 0), new(-0.4f, 0)).Turn(pitch: 90).At(0, 0.19f));
        var anchor = Kit.UseAnchor();
        var volume = Kit.Volume(3.4f, 2.4f, 3.4f, new(0, 1.2f, 0));
        return Kit.Thing("VehicleSpawner", new SpawnerObject { UseInteractorRotator = anchor }, Kit.Box(3, 0.3f, 3, new(0, 0.15f, 0)), pad, volume.Object, anchor);

        // Turning after moving swings the block around the middle of the pad, so one position
        // serves all four corners.
        static Part Corner(float yaw) => Form.Box(Paint.Orange, 0.5f, 0.2f, 0.5f, 0.05f).At(1.25f, 0.12f, 1.25f).Turn(yaw: yaw);
    }

    /// <summary>A little above the ground, so that they don't flicker into each other.</summary>
    static SceneObject GroundAura()
    {
        // Rings grow in place from 1.08 to 3.6, as Speed is 0. At 1.4 a second and 1.5 seconds
        // each, about two are visible at once.
        var rings = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/ring") }, Rate = 1.4f, Lifetime = 1.5f, Speed = 0, Size = 3.6f,
            Facing = ParticleFacing.Ground, StartColor = "#FFB224",
            SizeOverLife = Curve.Linear((0, 0.3f), (1, 1)), AlphaOverLife = Curve.Smooth((0, 0), (0.2f, 1), (1, 0)),
        };
        return new("GroundAura") { Children = { new SceneObject("Rings") { Components = { rings } }.At(0, 0.08f) } };
    }
}
