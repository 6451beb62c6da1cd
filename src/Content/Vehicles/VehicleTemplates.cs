/*
 * Builds the templates for the hamster wheel, the hovercraft, two jetpacks, the spawner pad and
 * its aura, and Fill stores them in a pool. Each vehicle's builder makes meshes, effects and
 * sounds, hangs them below a "Look" object, makes a seat and passes all of it to Vehicle. Vehicle
 * adds what they share: impact sparks, blinking, soot, the seat manager and a body. The order
 * matters: the visualization and the seat must already be attached to scene objects, because Trail
 * and Vehicle reach them through their Object property.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The vehicles that players drive. Some have hulls that builders have made of cubes. These templates contain the rest.</summary>
static class VehicleTemplates
{
    /// <summary>
    /// The blinker takes a layer number, not a flag, so the flag is converted once here.
    /// </summary>
    static readonly int playerLayer = LayerUtil.GetLayerNumber(LayerFlags.Player);

    /// <summary>
    /// The touch option only changes the cameras of the wheel and the hovercraft. The jetpack's
    /// seat is built without a camera.
    /// </summary>
    internal static void Fill(TemplatePool pool, bool touch = false)
    {
        pool.Add<QBHamsterWheel>(HamsterWheel(touch));
        pool.Add<QBHoverCraft>(HoverCraft(touch));
        pool.QBJetPackTemplate = JetPack("JetPack", Paint.Red, Paint.Steel,
            new() { Density = 0.8f, ThrustStrength = 2000, ThrustTimeOverheatThreshold = 4, CoolDownFactor = 1 });
        // Same shape as the plain pack. It differs in colors and numbers: thrust 2400 instead of
        // 2000, overheat threshold 8 instead of 4, and cooling factor 1.5 instead of 1.
        pool.QBJetPackDeluxeTemplate = JetPack("JetPackDeluxe", Paint.Purple, Paint.Gold,
            new() { Density = 0.75f, ThrustStrength = 2400, ThrustTimeOverheatThreshold = 8, CoolDownFactor = 1.5f });
        pool.Add<QBWorldObjectSpawnerVehicle>(Spawner());
        pool.ParticleFX_GroundAura = GroundAura();
    }

    /// <param name="seat">Drivers get out at its position.</param>
    /// <param name="volume">Players can get in from inside this volume.</param>
    /// <param name="look">Has all visible and audible parts below it.</param>
    static VehicleBaseObject Vehicle(string name, Collider collider, VehicleSeatBase seat, TriggerBoxEvents volume,
        VehicleVisualizationBase look, SceneObject hull)
    {
        // With a rate of 0 and emission off, no sparks fly by themselves. They have to be
        // triggered.
        var sparks = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("spark", "#FFD080"), Rate = 0, Emits = false, Lifetime = new(0.3f, 0.6f), Speed = new(3, 6),
            Size = new(0.06f, 0.14f),
            Gravity = 9, Angle = 50, Facing = ParticleFacing.Flight,
        };
        var impact = new BulletImpactVisualizer { Kind = PoolEnums.VehicleBulletImpact };
        // The object isn't kept in a variable, but creating it attaches both components. That is
        // why impact.Object can be used below.
        _ = new SceneObject("Impact") { Components = { sparks, impact } };
        look.Blinker = new() { BlinkMaterial = new("UnlitFade") { Color = Color.White.WithAlpha(0.45f) }, Layer = playerLayer };
        // Soot gets only the hull that the caller names: the wheel's ball, the hovercraft's frame
        // and mount, or the jetpack's model. Flames, shadow and sounds stay outside it.
        look.Soot = new() { GrayMaterial = new("Lit") { Color = "#1D1916" }, PickupObject = hull };
        look.Object.With(look.Blinker, look.Soot);
        // Disabled until it is assigned to its vehicle.
        look.Enabled = false;
        // The volume is used twice: the manager listens to its events, and its object becomes a
        // part of the vehicle below.
        var seats = new VehicleSeatManager { Seats = [seat], TriggerBoxEvents = volume };
        var vehicle = Kit.Thing(name, new VehicleBaseObject { BulletImpactVisualizer = impact, Seats = seats, Visualization = look },
            collider, seat.Object, volume.Object, look.Object, impact.Object);
        // The manager is already referenced by the vehicle, but it must also be a component of the
        // vehicle's object.
        vehicle.Object.With(seats, new Body());
        return vehicle;
    }

    /// <summary>A cage that rolls with its player inside. Its position is slightly below its center.</summary>
    static VehicleBaseObject HamsterWheel(bool touch)
    {
        // The cage's center is 0.5 above the vehicle's position. With the collider's radius of
        // 1.5, the lowest point is at 0.5 - 1.5 = -1, which the shadow and the dust rely on.
        const float Radius = 1.45f, Middle = 0.5f;
        // The smaller rings lie on the same sphere as the large one: their radius is 0.8 and their
        // height 0.6 of its radius, and 0.8² + 0.6² = 1. Change both factors together.
        var parts = new List<Part>
        {
            Form.Ring(Paint.Orange, Radius, 0.11f),
            Form.Ring(Paint.Orange, Radius * 0.8f, 0.07f).At(0, Radius * 0.6f),
            Form.Ring(Paint.Orange, Radius * 0.8f, 0.07f).At(0, -Radius * 0.6f),
        };
        // Four upright rings at 0, 45, 90 and 135 degrees are enough, because each one also covers
        // the opposite side. The pitch has to come before the yaw: a flat ring turned around its
        // own axis would look the same, and all four would end up in one plane.
        for (int i = 0; i < 4; i++)
            parts.Add(Form.Ring(i % 2 == 0 ? Paint.White : Paint.Yellow, Radius, 0.075f).Turn(pitch: 90).Turn(yaw: i * 45));
        parts.AddRange([Form.Tube(Paint.Red, 0.34f, 0.16f).At(0, Radius), Form.Tube(Paint.Red, 0.34f, 0.16f).At(0, -Radius)]);
        // A separate object, because only the ball may roll. The shadow and the sounds are beside
        // it, not below it.
        var ball = MeshBuilder.Object("Ball", [.. parts]).At(0, Middle);
        // Its height of 0.03 - 1 is just above the collider's lowest point at -1, so the shadow
        // doesn't sink into flat ground.
        var shadow = new SceneObject("Shadow")
        {
            Transform = { LocalPosition = new(0, 0.03f - 1, 0), LocalScale = new(2.6f) },
            Components = { new MeshFilter { Mesh = Shapes.Plate },
                new MeshRenderer { SharedMaterial =
                    new("UnlitFade") { MainTexture = Assets.Texture("effects/blob-shadow"), Color = Color.Black.WithAlpha(0.3f) },
                    Shadows = ShadowMode.Off } },
        };
        var (rolling, wind) = (Loop("vehicles/rolling", 60), Loop("ambient/wind", 25));
        var look = new HamsterWheelVisualization { Wheel = ball.Transform, Rolling = rolling, Wind = wind, BlobShadow = shadow };
        _ = new SceneObject("Look") { Components = { look }, Children = { ball, shadow, rolling.Object, wind.Object } };
        // Needs the "Look" object from the line above, since it adds children to it. The underside
        // of 1 matches the collider's lowest point.
        Trail(look, 1);
        // The player's feet are on the lowest bars.
        var seat = Seat(new VehicleSeatHamsterWheel(), new(0, 0.07f, 0), 1.75f, touch);
        var round = new SphereCollider { Radius = 1.5f, Center = new(0, Middle, 0) };
        // The collider is 3 wide and the volume 4.4, so players can get in from up to 0.7 beside
        // the wheel.
        var wheel = Vehicle("HamsterWheel", round, seat, Kit.Volume(4.4f, 3.4f, 4.4f, new(0, 0.6f, 0)), look, ball);
        // Takes its offset and radius from the collider, so the two spheres can't drift apart.
        wheel.Object.With(new ClosestPointSphere { Offset = round.Center, Radius = round.Radius });
        return wheel;
    }

    static VehicleBaseObject HoverCraft(bool touch)
    {
        // The craft faces positive z: its lamps are at z = 1.2 and its pods at z = -1. The mount's
        // yaw of 90 degrees below turns a hull's negative x, its bow, into this direction.
        var frame = MeshBuilder.Object("Frame",
            Form.Box(Paint.Ink, 1.9f, 0.24f, 2.7f, 0.1f).At(0, -0.32f),
            Form.Box(Paint.Orange, 1.5f, 0.16f, 2.3f, 0.06f).At(0, -0.14f),
            Form.Box(Paint.Bark, 0.7f, 0.22f, 0.66f, 0.08f).At(0, 0.02f, -0.1f),
            Form.Box(Paint.Bark, 0.7f, 0.62f, 0.18f, 0.07f).Turn(pitch: -10).At(0, 0.3f, -0.44f),
            Form.Tube(Paint.Steel, 0.04f, 0.5f).Turn(pitch: -35).At(0, 0.16f, 0.62f),
            Form.Ring(Paint.Ink, 0.2f, 0.04f).Turn(pitch: -55).At(0, 0.36f, 0.46f),
            Pod(-0.72f), Pod(0.72f),
            Form.Ball("#FFF0B0", 0.12f).At(-0.5f, -0.16f, 1.2f).Glowing(0.8f),
            Form.Ball("#FFF0B0", 0.12f).At(0.5f, -0.16f, 1.2f).Glowing(0.8f));
        // Builders make the hull along the x axis, with the bow toward negative x.
        var mount = new SceneObject("HullMount") { Transform = { LocalPosition = new(0, 0, -1.5f), LocalAngles = new(0, 90, 0) } };
        // Groups the frame with the mount, so that cubes placed below the mount also belong to the
        // hull that Vehicle gives to the soot.
        var hull = new SceneObject("Hull") { Children = { frame, mount } };
        // Same x and y as the pods, and 0.36 behind their position. Move them together with the
        // pods.
        ParticleSystem[] thrusters = [Thrust("ThrusterLeft", new(-0.72f, 0.06f, -1.36f)),
            Thrust("ThrusterRight", new(0.72f, 0.06f, -1.36f))];
        var (smoke, fire) = (Damage("smoke", "#404040B0", 8, 2), Damage("flame", Color.White, 12, 1.2f));
        var (gun, place) = (new SceneObject("Mount").At(0, 0.6f, 0.9f), new SceneObject("Place").At(0, 0.9f, -0.1f));
        // The visualization gets this root, so the thrusters, the damage effects, the gun mount
        // and the driver's place follow every movement of the hull. The collider, the seat and the
        // entry volume stay outside it.
        var root = new SceneObject("HullRoot") { Children = { hull, thrusters[0].Object, thrusters[1].Object, smoke.Object,
            fire.Object, gun, place } };
        var moving = Loop("vehicles/hover-craft", 60);
        var look = new HoverCraftVisualization { HullRoot = root.Transform, HullMount = mount, DamageSmoke = smoke, Fire = fire,
            Thrusters = thrusters, Moving = moving };
        _ = new SceneObject("Look") { Components = { look }, Children = { root, moving.Object } };
        Trail(look, 0.7f);
        var seat = Seat(new VehicleSeatHideLegs(), new(0, 0.4f, 0), 1.1f, touch);
        // Replaces the attach point that Seat has just set, so this must come after it. The avatar
        // follows the hull, while the camera stays with the seat's own object.
        seat.AvatarAttachPoint = place;
        var craft = Vehicle("HoverCraft", Kit.Box(2, 1.2f, 2.8f), seat, Kit.Volume(4.4f, 2.8f, 5, new(0, 0.6f, 0)), look, hull);
        // Set here because only the hovercraft has a mount for a pickup. Vehicle doesn't know
        // about it.
        craft.PickupMount = gun;
        return craft;

        // Turned before it is moved, so the tube lies down around its own center. The other way
        // round, the turn would swing it around the craft's origin.
        static Part Pod(float x) => Form.Tube(Paint.Steel, 0.2f, 0.7f, 0.26f).Turn(pitch: 90).At(x, 0.06f, -1);
    }

    /// <summary>A driver's seat with its camera.</summary>
    /// <param name="clearance">Height above the seat at which nothing blocks the view.</param>
    static T Seat<T>(T seat, Vector3 place, float clearance, bool touch) where T : VehicleSeatBase
    {
        // The seat's object must exist before the camera, which takes its transform. Callers may
        // replace the attach point afterward.
        var thing = new SceneObject("Seat") { Transform = { LocalPosition = place }, Components = { seat } };
        // The clearance only counts for the normal camera. The touch camera doesn't get it.
        var eye = touch ? CameraTemplates.TouchVehicle(thing.Transform) : CameraTemplates.Vehicle(thing.Transform, clearance);
        thing.Children.Add(eye);
        (seat.AvatarAttachPoint, seat.Camera) = (thing, eye.Get<QBCameraBase>());
        return seat;
    }

    static AudioSource Loop(string sound, float reach)
    {
        var source = Kit.Sound(sound, reach);
        // The driver hears it from behind.
        (source.Loop, source.MinDistance) = (true, 7);
        return source;
    }

    /// <summary>The spray or dust behind a fast vehicle.</summary>
    static void Trail(VehicleVisualizationBase look, float underside)
    {
        // A positive distance downward from the vehicle's position. The dust starts at this depth,
        // so 1 puts it at -1.
        look.Underside = underside;
        // Emission is off in both trails, so a vehicle shows neither until something switches them
        // on. Dust grows from 0.4 to twice its size as it fades, while the spray below falls back
        // with gravity 12.
        look.Dust = new()
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/smoke") }, StartColor = "#C8B89890", Emits = false,
            Rate = 22, Lifetime = new(0.6f, 1.3f), Speed = new(0.5f, 1.8f),
            Size = new(0.4f, 0.9f), Radius = 0.5f, Direction = Vector3.UnitY, Angle = 60, SizeOverLife = Curve.Linear((0, 0.4f), (1, 2)),
            AlphaOverLife = Curve.Smooth((0, 0), (0.15f, 1), (1, 0)),
        };
        look.Spray = new()
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/drop") }, StartColor = "#E8F6FFD0", Emits = false,
            Rate = 90, Lifetime = new(0.4f, 0.9f), Speed = new(3, 7),
            Size = new(0.08f, 0.22f), Radius = 0.7f, Direction = Vector3.UnitY, Angle = 45, Gravity = 12,
            AlphaOverLife = Curve.Linear((0, 1), (1, 0)),
        };
        look.Object.Children.Add(new SceneObject("Dust") { Transform = { LocalPosition = new(0, -underside, 0) },
            Components = { look.Dust } });
        // Unlike the dust, the spray starts at the origin of the look, without an offset.
        look.Object.Children.Add(new SceneObject("Spray") { Components = { look.Spray } });
    }

    /// <summary>Rises from damaged vehicles.</summary>
    static ParticleSystem Damage(string texture, Color color, float rate, float seconds)
    {
        // Particles live between half and all of the given seconds. Smoke with a rate of 8 and 2
        // seconds thus has at most about 16 particles at a time. It is off until the vehicle is
        // damaged.
        var particles = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/" + texture) }, StartColor = color, Emits = false,
            Rate = rate, Lifetime = new(seconds / 2, seconds), Speed = new(0.8f, 1.6f),
            Size = new(0.1f, 0.2f), Radius = 0.25f, Direction = Vector3.UnitY, Angle = 12,
            SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.4f)), AlphaOverLife = Curve.Smooth((0, 0), (0.2f, 1), (1, 0)),
        };
        // The texture's name also names the object. It sits near the stern, at z = -0.9.
        _ = new SceneObject(texture) { Transform = { LocalPosition = new(0, 0.3f, -0.9f) },
            Components = { particles, new ParticlesFollowWithNoRotate() } };
        return particles;
    }

    /// <summary>Burns backward. Silent until the vehicle moves.</summary>
    static ParticleSystem Thrust(string name, Vector3 place, Vector3 angles = default)
    {
        // Local particles move along with the vehicle, so that the flame stays at its nozzle even
        // at high speed.
        var flame = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/flame") }, Emits = false, Rate = 40,
            Lifetime = new(0.2f, 0.4f), Speed = new(3, 5), Size = new(0.25f, 0.45f),
            Direction = -Vector3.UnitZ, Angle = 6, IsLocal = true, SizeOverLife = Curve.Linear((0, 1), (1, 0.2f)),
            AlphaOverLife = Curve.Linear((0, 1), (1, 0)),
        };
        _ = new SceneObject(name) { Transform = { LocalPosition = place, LocalAngles = angles }, Components = { flame } };
        return flame;
    }

    static VehicleBaseObject JetPack(string name, Color color, Color trim, JetPackParameters parameters)
    {
        // The second wing is the first one mirrored. It is scaled before it is moved, because a
        // mirror after the move would also flip its position to the other side.
        var model = MeshBuilder.Object("Model",
            Form.Box(Paint.Ink, 0.34f, 0.6f, 0.2f),
            Tank(-0.25f), Tank(0.25f),
            Form.Box(trim, 0.9f, 0.09f, 0.3f).At(0, 0.18f),
            Form.Box(trim, 0.9f, 0.09f, 0.3f).At(0, -0.18f),
            Wing().At(0.38f, -0.2f),
            Wing().Scale(-1, 1, 1).At(-0.38f, -0.2f));
        // Thrust burns toward negative z, and the pitch of -90 degrees points it down. The x
        // values are those of the tanks, and y = -0.5 is inside their nozzles.
        ParticleSystem[] flames = [Thrust("FlameLeft", new(-0.25f, -0.5f, 0), new(-90, 0, 0)),
            Thrust("FlameRight", new(0.25f, -0.5f, 0), new(-90, 0, 0))];
        // On the back of the avatar.
        var pack = new SceneObject("JetPackRoot") { Children = { model, flames[0].Object, flames[1].Object } }.At(0, -0.05f, -0.36f);
        var (moving, overheated) = (Loop("vehicles/jet-pack", 50), Kit.Sound("vehicles/overheated"));
        // Trail isn't called for jetpacks, so they get no dust or spray here.
        var look = new JetPackVisualization { JetPackRoot = pack, Thrusters = flames, Moving = moving, Overheated = overheated };
        _ = new SceneObject("Look") { Components = { look }, Children = { pack, moving.Object, overheated.Object } };
        var place = new SceneObject("Seat").At(0, -0.1f);
        // Made without the Seat helper, so no camera is created.
        var seat = new VehicleSeatOnBack { AvatarAttachPoint = place, UnequipVehicleUser = false, JoystickType = ControlType.Jetpack };
        place.Add(seat);
        // The collider's center at z = -0.36 matches the pack's place on the avatar's back. Change
        // both together.
        var jetPack = Vehicle(name, Kit.Box(1.2f, 1.2f, 0.6f, new(0, 0, -0.36f)), seat, Kit.Volume(2.6f, 2.4f, 2.6f), look, model);
        jetPack.Object.Add(parameters);
        return jetPack;

        // Each point is a distance from the axis and a height, from top to bottom, and the outline
        // is turned around the axis. It starts and ends on the axis, so the body is closed. The
        // last point is higher than the one before it, -0.52 after -0.58, which hollows the
        // nozzle.
        Part Tank(float x) => Form.Turned(color,
            new(0, 0.56f), new(0.1f, 0.5f), new(0.18f, 0.34f), new(0.2f, 0.1f),
            new(0.2f, -0.32f), new(0.11f, -0.4f), new(0.17f, -0.58f), new(0, -0.52f)).At(x, 0);

        Part Wing() => Form.Cut(trim, 0.06f, new(0, 0.16f), new(0.36f, -0.16f), new(0.34f, -0.28f), new(0, -0.16f));
    }

    static SpawnerObject Spawner()
    {
        // Each layer ends a little above the one below: the plate at 0.16, the dark field at 0.18.
        // This keeps their surfaces from flickering. The pitch of 90 degrees lays the upright
        // arrow flat, with its tip toward positive z.
        var pad = MeshBuilder.Object("Pad",
            Form.Box(Paint.Slate, 3, 0.16f, 3, 0.05f).At(0, 0.08f),
            Form.Box(Paint.Ink, 2.5f, 0.1f, 2.5f).At(0, 0.13f),
            Form.Ring(Paint.Gold, 1, 0.05f).At(0, 0.18f),
            Corner(0), Corner(90), Corner(180), Corner(270),
            Form.Cut(Paint.Gold, 0.06f,
                new(0, 0.5f), new(0.4f, 0), new(0.16f, 0), new(0.16f, -0.42f),
                new(-0.16f, -0.42f), new(-0.16f, 0), new(-0.4f, 0)).Turn(pitch: 90).At(0, 0.19f));
        var anchor = Kit.UseAnchor();
        // Players beside the hull are close enough, and some hulls are longer than the pad.
        var volume = Kit.Volume(7, 2.4f, 7, new(0, 1.2f, 0));
        var gray = new GreyOutObjectScript { GrayMaterial = MeshBuilder.Gray, GrayCubeMaterial = new("Lit") { Color = "#A4ACB8" } };
        pad.Add(gray);
        // The collider reaches from 0 to 0.3, so it covers the whole plate from the ground up.
        return Kit.Thing("VehicleSpawner", new SpawnerObject { UseInteractorRotator = anchor, TriggerBoxEvents = volume, GreyOut = gray },
            Kit.Box(3, 0.3f, 3, new(0, 0.15f, 0)), pad, volume.Object, anchor);

        // Moved first and then turned, so the yaw swings the box around the pad's center and one
        // position serves all four corners. The box reaches 1.27 + 0.25 = 1.52, just past the
        // plate's edge at 1.5.
        static Part Corner(float yaw) => Form.Box(Paint.Orange, 0.5f, 0.2f, 0.5f, 0.05f).At(1.27f, 0.12f, 1.27f).Turn(yaw: yaw);
    }

    /// <summary>Above everything that is painted on the plate, to avoid z-fighting.</summary>
    static SceneObject GroundAura()
    {
        // With 1.4 rings per second that live for 1.5 seconds, about two are visible at a time.
        // They don't move but grow from 0.3 × 3.6 = 1.08 to 3.6.
        var rings = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/ring") }, Rate = 1.4f, Lifetime = 1.5f,
            Speed = 0, Size = 3.6f,
            Facing = ParticleFacing.Ground, StartColor = "#FFB224",
            SizeOverLife = Curve.Linear((0, 0.3f), (1, 1)), AlphaOverLife = Curve.Smooth((0, 0), (0.2f, 1), (1, 0)),
        };
        return new("GroundAura") { Children = { new SceneObject("Rings") { Components = { rings } }.At(0, 0.16f) } };
    }
}
