/*
 * Builds the templates for plates, trigger volumes, levers, targets, fire, explosives, wind,
 * moving platforms and teleporters, and Fill adds them to the pool. A typical method makes the
 * visible model, a trigger volume and the effects, stores references to them in a component, and
 * lets Kit.Thing join it all with a collider. What a component refers to must also be placed below
 * the object, so many values appear twice in a call. Shapes are changed step by step: a turn after
 * a move swings the shape around the origin, which the methods use to repeat parts in a circle.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Objects that players step on, pull and shoot at, that burn or blow, and that take players elsewhere.</summary>
static class MechanismTemplates
{
    /// <summary>
    /// Registered once, when the class is first used. Both sides are drawn because the pipe of the
    /// beam has a single layer of triangles, and its far wall is seen from inside.
    /// </summary>
    static readonly Shader beamShader = Shader.Register("Beam", ShaderText.Read(typeof(MechanismTemplates), "Beam"),
        ShaderState.Fade with { OneSided = false });

    /// <summary>
    /// Adds the templates in turn. The teleport effect is no block, so it goes into a property of
    /// the pool instead.
    /// </summary>
    internal static void Fill(TemplatePool pool)
    {
        pool.Add<QBPressurePlate>(PressurePlate());
        pool.Add<QBTriggerBox>(TriggerBox());
        pool.Add<TriggerCube>(TriggerCube());
        pool.Add<UseLever>(Lever());
        pool.Add<ShootableButton>(ShootableButton());
        pool.Add<QBFire>(Fire());
        // The outline runs from the axis outwards, over the rim at 0.5 and down the outside, which
        // leaves a hollow with its floor at 0.3. The dark disc at 0.32 covers this floor.
        pool.Add<QBSmoke>(Kit.Thing("Smoke", Kit.Box(1, 1, 1), MeshBuilder.Object("Chimney",
            Form.Turned("#B5654A",
                new(0, 0.3f), new(0.26f, 0.3f), new(0.34f, 0.5f), new(0.42f, 0.5f),
                new(0.42f, 0.34f), new(0.34f, 0.3f), new(0.4f, -0.5f), new(0, -0.5f)),
            Form.Ring(Paint.Cream, 0.37f, 0.05f).At(0, 0.1f),
            Form.Tube(Paint.Ink, 0.27f, 0.02f).At(0, 0.32f))).ForBuilders());
        pool.Add<QBExplosives>(Explosives());
        pool.Add<WindTurbine>(WindTurbine());
        // A group has no body of its own here, only the line of its way, and so no collider
        // either.
        pool.Add<QBMovingPlatformGroup>(
            new SceneObject("MovingPlatformGroup") { Layer = Kit.LogicLayer, Components = { Kit.Way("#FFB224") } });
        // The sphere for hits, with a radius of 0.35, is a little larger than the rings of 0.3, so
        // it encloses the whole node.
        var node = MeshBuilder.Object("MovingPlatformNode",
            Form.Ball(Paint.Gold, 0.2f),
            Form.Ring(Paint.White, 0.3f, 0.04f),
            Form.Ring(Paint.White, 0.3f, 0.04f).Turn(pitch: 90))
            .With(new SphereCollider { Radius = 0.35f });
        node.Layer = Kit.LogicLayer;
        pool.Add<QBMovingPlatformNode>(node);
        // The same line is a component of the object and the one that the group refers to. Two
        // separate lines would leave the group changing one that is not shown.
        var pairLine = Kit.Way("#9A6BE0");
        pool.Add<QBTeleportGroup>(new SceneObject("TeleportGroup") { Layer = Kit.LogicLayer,
            Components = { pairLine, new TeleportGroup { LineRenderer = pairLine } } });
        pool.Add<QBTeleporter>(Teleporter());
        pool.TeleportAvatarTemplate = TeleportAvatar();
    }

    /// <summary>The position is at the player's feet. The plate sinks by a quarter of a unit.</summary>
    static QBPressurePlateObject PressurePlate()
    {
        // The plate's surface is at 0.18 + 0.1 = 0.28. The picture lies 0.001 above it, so that
        // the two do not flicker.
        var top = new SceneObject("Top")
        {
            Transform = { LocalPosition = new(0, 0.281f, 0), LocalScale = new(1.86f) },
            Components = { new MeshFilter { Mesh = Shapes.Plate },
                new MeshRenderer { SharedMaterial = new("Lit") { MainTexture = Assets.Texture("markers/plate") },
                    Shadows = ShadowMode.Off } },
        };
        // Pressed down, the picture is at 0.281 - 0.249 = 0.032. That is below the rails, which
        // end at 0.1, but still above the dark floor at 0.01. A longer way would sink it into the
        // floor.
        var slide = new SlidingPart { Way = new(0, -0.249f, 0), Sound = Kit.Sound("world/plate-down"),
            UpClip = Assets.Sound("world/plate-up") };
        // The picture hangs on the plate and so slides with it, while the frame stays where it is.
        var plate = MeshBuilder.Object("Plate", Form.Box(Paint.Steel, 2, 0.2f, 2, 0.05f).At(0, 0.18f)).With(slide).Holding(top);
        // One rail at the edge, turned three more times around the center, makes the square. Its
        // inner side is at 1.14 - 0.11 = 1.03, which leaves the plate a gap of 0.03.
        var rail = Form.Box(Paint.Bark, 2.5f, 0.3f, 0.22f, 0.05f).At(0, -0.05f, 1.14f);
        var frame = MeshBuilder.Object("Frame",
            rail, rail.Turn(yaw: 90), rail.Turn(yaw: 180), rail.Turn(yaw: 270),
            Form.Box(Paint.Ink, 2.2f, 0.2f, 2.2f).At(0, -0.09f));
        var tint = new PressurePlateTintObject
        {
            MeshRendererToTint = top.Get<MeshRenderer>()!, DefaultTexture = Assets.Texture("markers/plate"),
            TeamTexture = Assets.Texture("markers/plate-team"),
        };
        top.Add(tint);
        // The volume reaches from 0.1 to 1.1, above the plate rather than around it.
        var (volume, anchor) = (Kit.Volume(2.1f, 1, 2.1f, new(0, 0.6f, 0)), Kit.UseAnchor());
        return Kit.Thing("PressurePlate", new QBPressurePlateObject
        {
            TriggerBoxEvents = volume, PlateModel = slide, TintObject = tint, PlateLogicModel = frame, UseInteractionRotator = anchor,
        }, Kit.Box(2.5f, 0.4f, 2.5f), frame, plate, volume.Object, slide.Sound.Object, anchor);
    }

    static QBTriggerBoxObject TriggerBox()
    {
        // The frame, the volume and the collider all measure 2 units, so that builders see the
        // space that triggers. Change them together.
        var (box, volume, anchor) = (Frame("Box", Paint.Green, 2), Kit.Volume(2, 2, 2), Kit.UseAnchor());
        return Kit.Thing("TriggerBox",
            new QBTriggerBoxObject { VisualObject = box, TriggerBoxEvents = volume, UseInteractionRotator = anchor }, Kit.Box(2, 2, 2),
            box, volume.Object, anchor).ForBuilders();
    }

    /// <summary>One unit in size. Builders scale it.</summary>
    static TriggerCubeTemplate TriggerCube()
    {
        // Team colors are opaque, so the mesh itself has to be translucent.
        var air = Shapes.Box(Vector3.One);
        // One color for each vertex, all with the same alpha.
        air.Colors = [.. air.Vertices.Select(_ => Color.White.WithAlpha(0.8f))];
        var (cube, volume) = (Kit.Glass("Cube", air, "#FFB224"), Kit.Volume(1, 1, 1));
        cube.Get<MeshRenderer>()!.SharedMaterial!.MainTexture = Assets.Texture("markers/cursor-face");
        var tint = new TriggerCubeTintObject { MeshRendererToTint = cube.Get<MeshRenderer>()! };
        cube.Add(tint);
        // The cube is a child of the volume's object, so both keep the same place and size when
        // that object is moved or scaled.
        return Kit.Thing("TriggerCube", new TriggerCubeTemplate { TriggerBoxEvents = volume, TintObject = tint }, Kit.Box(1, 1, 1),
            volume.Object.Holding(cube)).ForBuilders();
    }

    /// <summary>Only the edges of a box, with almost invisible glass between them.</summary>
    static SceneObject Frame(string name, Color color, float size)
    {
        // A box has twelve edges, four along each axis. Each round of the loop adds one for every
        // axis.
        var parts = new Part[12];
        for (int i = 0; i < 4; i++)
        {
            // Round 0 gives the signs (-, -), 1 gives (+, -), 2 gives (-, +) and 3 gives (+, +).
            // The integer division i / 2 is intended. For a size of 2, the offset is 0.96, so bars
            // 0.08 thick end exactly at 1.
            float x = (i % 2 - 0.5f) * (size - 0.08f), y = (i / 2 - 0.5f) * (size - 0.08f);
            parts[i * 3] = Form.Box(color, 0.08f, 0.08f, size).At(x, y);
            parts[i * 3 + 1] = Form.Box(color, 0.08f, size, 0.08f).At(x, 0, y);
            parts[i * 3 + 2] = Form.Box(color, size, 0.08f, 0.08f).At(0, x, y);
        }
        var glass = Kit.Glass("Glass", Shapes.Cube, color.WithAlpha(0.22f), "UnlitFade");
        // Slightly smaller than the frame: for a size of 2 the glass ends at 0.95, in the middle
        // of the bars, and does not share a surface with them.
        glass.Transform.LocalScale = new(size - 0.1f);
        return MeshBuilder.Object(name, parts).Holding(glass);
    }

    /// <summary>Usable from both sides. The handle moves along the z axis of its holder, which points up.</summary>
    static UseLeverObject Lever()
    {
        var board = MeshBuilder.Object("Board",
            Form.Box(Paint.Wood, 0.9f, 1.2f, 0.16f, 0.06f),
            Form.Box(Paint.Ink, 0.2f, 0.8f, 0.19f),
            Form.Box(Paint.Gold, 0.5f, 0.1f, 0.19f).At(0, 0.49f),
            Form.Box(Paint.Gold, 0.5f, 0.1f, 0.19f).At(0, -0.49f));
        // The holder's pitch of -90 turns z upwards, so this way leads down by 0.25, from a height
        // of 0.13 to -0.12. That stays within the dark slot, which reaches 0.4 both ways.
        var move = new SlidingPart { Way = new(0, 0, -0.25f), Sound = Kit.Sound("world/lever"), UpClip = Assets.Sound("world/lever") };
        // Built upright, but the holder lays it down, so that the bar passes through the board and
        // a red ball sticks out on either side.
        var handle = MeshBuilder.Object("Handle",
            Form.Tube(Paint.Steel, 0.06f, 0.62f),
            Form.Ball(Paint.Red, 0.14f).At(0, 0.34f),
            Form.Ball(Paint.Red, 0.14f).At(0, -0.34f)).With(move);
        var slide = new SceneObject("Slide") { Transform = { LocalPosition = new(0, 0.13f, 0), LocalAngles = new(-90, 0, 0) },
            Children = { handle } };
        var (volume, anchor) = (Kit.Volume(3, 2.4f, 3), Kit.UseAnchor());
        // The component and Kit.Thing must get the same collider, so it has a variable.
        var edit = Kit.Box(1.2f, 1.2f, 0.3f);
        var visual = new SceneObject("Visual") { Children = { board, slide } };
        return Kit.Thing("Lever", new UseLeverObject
        {
            EditCollider = edit, TriggerBoxEvents = volume, PlateButton = move, VisualRoot = visual, UseInteractionRotator = anchor,
        }, edit, visual, volume.Object, move.Sound.Object, anchor);
    }

    static ShootableButtonObject ShootableButton()
    {
        // The discs get smaller as they get deeper, from 0.34 to 0.7. Each one therefore shows as
        // a ring on both faces.
        var model = MeshBuilder.Object("Target",
            Form.Disc(Paint.Bark, 1, 0.34f),
            Form.Disc(Paint.White, 0.86f, 0.44f),
            Form.Disc(Paint.Red, 0.64f, 0.52f),
            Form.Disc(Paint.White, 0.42f, 0.6f),
            Form.Disc(Paint.Red, 0.2f, 0.7f));
        var gray = new GreyOutObjectScript { GrayMaterial = MeshBuilder.Gray };
        // Two colliders of the same size: one is the target and sits on an object of its own, the
        // other is for editing.
        var (solid, edit) = (Kit.Box(2, 2, 0.7f), Kit.Box(2, 2, 0.7f));
        var (visual, sound) = (new SceneObject("Visual") { Components = { gray }, Children = { model } }, Kit.Sound("world/button"));
        return Kit.Thing("ShootableButton", new ShootableButtonObject { EditCollider = edit, GreyOutObject = gray, TargetCollider3D = solid,
            VisualRoot = visual, AudioSource = sound },
            edit, visual, sound.Object, new SceneObject("Target") { Components = { solid } });
    }

    /// <summary>
    /// Besides the live effect there is a still picture of logs and flames, and the component gets
    /// both.
    /// </summary>
    static FireObject Fire()
    {
        // Sizes are for an intensity of 1. The default intensity is 4.
        var flames = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/flame-white") }, StartColor = "#FFC450",
            SizeFactor = 4, Rate = 30,
            Lifetime = new(0.5f, 0.85f), Speed = new(1, 1.9f),
            Size = new(0.17f, 0.28f), Direction = Vector3.UnitY, Angle = 12, Radius = 0.22f, Turn = new(-20, 20), EndTint = "#FF4A28",
            SizeOverLife = Curve.Smooth((0, 0.5f), (0.35f, 1), (1, 0.1f)), AlphaOverLife = Curve.Smooth((0, 0), (0.15f, 1), (1, 0)),
        };
        var sound = Kit.Sound("ambient/fire", 18);
        sound.Loop = true;
        // The radius of 0.5 and the scale of 2.5 give the fire a reach of 1.25. The scale is on
        // the transform, so it can change without touching the collider.
        var volume = Kit.Volume(new SphereCollider { Radius = 0.5f });
        volume.Transform.LocalScale = new(2.5f);
        var light = new Light { Range = 6, Intensity = 0.45f };
        // Lowered by 0.4, so that the flames rise from near the bottom of the unit box. The light
        // ends up at 0.9 - 0.4 = 0.5.
        var visual = new SceneObject("Visual")
        {
            Transform = { LocalPosition = new(0, -0.4f, 0) },
            Children =
            {
                new SceneObject("Flames") { Components = { flames } },
                new SceneObject("Light") { Transform = { LocalPosition = new(0, 0.9f, 0) }, Components = { light } },
            },
        };
        // The tube is laid down first and then turned both ways, which crosses the two logs. The
        // second lies 0.06 higher.
        var log = Form.Tube(Paint.Bark, 0.09f, 0.9f).Turn(pitch: 90);
        var picture = MeshBuilder.Object("Picture",
            log.Turn(yaw: 45).At(0, -0.42f),
            log.Turn(yaw: -45).At(0, -0.36f),
            Flame("#FF7A28", 0.32f).Glowing(),
            Flame("#FFC450", 0.2f).At(-0.2f, -0.12f, 0.1f).Glowing(),
            Flame("#FFC450", 0.18f).At(0.22f, -0.16f, -0.06f).Glowing());
        // Hidden at first, so that the still flames do not stand inside the live ones.
        picture.ActiveSelf = false;
        // The sound curve gives 0.6 at the default intensity of 4. Between 4 and 12 it rises more
        // slowly, so 8 gives 0.8.
        return Kit.Thing("Fire", new FireObject
        {
            Picture = picture, TriggerBoxEvents = volume,
            AudioSource = sound, FireParticleSystem = flames, Light = light, VisualObject = visual,
            FireCollider = volume.TriggerCollider!,
            SoundIntensityScale = Curve.Linear((0, 0), (4, 0.6f), (12, 1)),
        }, Kit.Box(1, 1, 1), visual, picture, sound.Object, volume.Object);

        // The outline runs from the tip down to the axis, and all its points grow with the size.
        // At 0.32 the tip is at 2.6 * 0.32 - 0.4, or about 0.43.
        static Part Flame(Color color, float size) => Form.Turned(color, new(0, 2.6f * size), new(0.25f * size, 1.6f * size),
            new(0.85f * size, 0.7f * size), new(size, 0.2f * size), new(0.6f * size, 0), Vector2.Zero).At(0, -0.4f);
    }

    static QBExplosivesObject Explosives()
    {
        var stick = Form.Tube(Paint.Red, 0.15f, 0.86f);
        var parts = new List<Part>
        {
            stick,
            Form.Ring(Paint.Ink, 0.42f, 0.055f).At(0, 0.18f),
            Form.Ring(Paint.Ink, 0.42f, 0.055f).At(0, -0.18f),
        };
        // Six sticks stand around the middle one, 60 degrees apart. They are 0.29 from each other
        // but 0.3 thick, so neighbors touch, and every second one is 0.02 lower to keep their ends
        // out of one plane.
        for (int i = 0; i < 6; i++)
            parts.Add(stick.At(0.29f, -0.02f * (i % 2)).Turn(yaw: i * 60));
        parts.Add(Form.Tube(Paint.Cream, 0.03f, 0.2f).Turn(roll: -20).At(0.03f, 0.5f));
        parts.Add(Form.Ball(Paint.Orange, 0.07f).At(0.07f, 0.6f).Glowing());
        var bundle = MeshBuilder.Object("Dynamite", [.. parts]).At(0, -0.05f);
        return Kit.Thing("Explosives", new QBExplosivesObject { VisualObject = bundle }, Kit.Box(1, 1.1f, 1), bundle);
    }

    /// <summary>Blows forward.</summary>
    static WindTurbineObject WindTurbine()
    {
        var blade = Form.Box(Paint.White, 0.26f, 0.72f, 0.05f, 0.02f);
        // The same blade four times, a quarter turn apart. The ball is stretched along the axis to
        // serve as the hub.
        var rotor = MeshBuilder.Object("Rotor", Form.Ball(Paint.Red, 0.17f).Scale(1, 1, 1.3f), Twisted(0), Twisted(90), Twisted(180),
            Twisted(270));
        rotor.Add(new Client.UI.RotateLocal { AroundVector = Vector3.UnitZ, RotationSpeed = 300 });
        var visual = MeshBuilder.Object("Housing",
            Form.Ring(Paint.Teal, 0.92f, 0.1f).Turn(pitch: 90).At(0, 0, 0.4f),
            Form.Ring(Paint.Teal, 0.92f, 0.1f).Turn(pitch: 90).At(0, 0, -0.3f),
            Form.Box(Paint.Slate, 1.84f, 0.1f, 0.1f).At(0, 0, -0.32f),
            Form.Box(Paint.Slate, 0.1f, 1.84f, 0.1f).At(0, 0, -0.32f),
            Form.Disc(Paint.Ink, 0.24f, 0.5f).At(0, 0, -0.45f),
            Rod(45), Rod(135), Rod(225), Rod(315)).Holding(rotor.At(0, 0, 0.12f));
        // At speeds of 14 to 18 and a lifetime of 0.6, the streaks fly 8.4 to 10.8 units, about as
        // far as the wind area reaches.
        var wind = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/trail") }, StartColor = "#FFFFFF60",
            Rate = 14, Lifetime = 0.6f,
            Speed = new(14, 18), Size = new(0.1f, 0.2f),
            Radius = 0.8f, Facing = ParticleFacing.Flight, Stretch = 8, AlphaOverLife = Curve.Smooth((0, 0), (0.3f, 1), (1, 0)),
        };
        var windObject = new SceneObject("Wind") { Transform = { LocalPosition = new(0, 0, 0.5f) }, Components = { wind } };
        var volume = Kit.Volume(1.8f, 1.8f, 1);
        // The volume is 1 unit deep, and its object stretches it to 10 with its center at 5.5. It
        // therefore covers z from 0.5 to 10.5 and begins where the streaks start. For another
        // length, the center has to be 0.5 plus half of it.
        var (area, edit) = (volume.Object, Kit.Box(2, 2, 1.5f));
        (area.Transform.LocalPosition, area.Transform.LocalScale) = (new(0, 0, 5.5f), new(1, 1, 10));
        // The housing, the streaks and the area tilt together, so the wind goes where the rotor
        // points. The edit collider stays outside.
        var tilt = new SceneObject("Tilt") { Children = { visual, windObject, area } };
        return Kit.Thing("WindTurbine", new WindTurbineObject
        {
            VisualObject = visual, AreaColliderTransform = area.Transform, AreaCollider = volume.TriggerCollider!, EditorCollider = edit,
            WindParticleSystem = wind,
            TriggerBoxEvents = volume, Tilt = tilt,
        }, edit, tilt);

        // The yaw has to come before the roll, so that each blade is slanted the same way to the
        // axis. The move also comes before the roll, or all four would lie on the hub.
        Part Twisted(float roll) => blade.Turn(yaw: 32).At(0, 0.46f).Turn(roll: roll);

        // Joins the two rings of the housing. It reaches from z = -0.31 to 0.41 and so meets both,
        // at -0.3 and 0.4.
        static Part Rod(float roll) => Form.Box(Paint.Teal, 0.12f, 0.12f, 0.72f).At(0, 0.92f, 0.05f).Turn(roll: roll);
    }

    /// <summary>On the ground. Players who come out of it have their feet at its position.</summary>
    static QBTeleporterObject Teleporter()
    {
        // The pipe is centered on its object, so it stands from 0.1 to 2.4. Its lower end is
        // hidden in the pad.
        var beam = new SceneObject("Beam")
        {
            Transform = { LocalPosition = new(0, 1.25f, 0) },
            Components =
            {
                new Client.UI.RotateLocal { RotationSpeed = 36 }, new MeshFilter { Mesh = Pipe(0.72f, 2.3f) },
                new MeshRenderer { SharedMaterial =
                    new(beamShader) { MainTexture = Assets.Texture("markers/teleporter"), Color = new(0.82f, 0.82f, 1) },
                Shadows = ShadowMode.Off },
            },
        };
        // The ring of sparks, at 0.66, is just inside the beam's wall at 0.72.
        var sparks = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("twinkle", Color.White), StartColor = new(0.41f, 0.41f, 0.5f), Rate = 12, Lifetime = new(0.9f, 1.5f),
            Speed = new(1, 1.7f),
            Size = new(0.12f, 0.26f),
            Shape = EmitterShape.Ring, Radius = 0.66f, Direction = Vector3.UnitY, AlphaOverLife = Curve.Smooth((0, 0), (0.2f, 1), (1, 0)),
        };
        var light = new Light { Color = new(0.82f, 0.82f, 1), Range = 4, Intensity = 0.8f };
        // Refers to the beam, the sparks and the light, so that one tint can reach all three.
        var tint = new TeleporterTintObject { MeshRendererToTint = beam.Get<MeshRenderer>()!, ParticleCircleToTint = sparks,
            LightToTint = light };
        var pad = MeshBuilder.Object("Pad",
            Form.Tube(Paint.Slate, 1, 0.16f).At(0, 0.08f),
            Form.Tube(Paint.Ink, 0.8f, 0.08f).At(0, 0.15f),
            Form.Ring("#E8E8FF", 0.74f, 0.05f).At(0, 0.2f).Glowing(0.8f),
            Knob(45), Knob(135), Knob(225), Knob(315)).With(tint)
            .Holding(beam, new SceneObject("Sparks") { Transform = { LocalPosition = new(0, 0.2f, 0) }, Components = { sparks } },
                new SceneObject("Light") { Transform = { LocalPosition = new(0, 1.2f, 0) }, Components = { light } });
        // From 0.1 to 2.1 in height, and narrower than the pad, so standing at its edge is not
        // enough.
        var (volume, anchor) = (Kit.Volume(1.2f, 2, 1.2f, new(0, 1.1f, 0)), Kit.UseAnchor());
        return Kit.Thing("Teleporter",
            new QBTeleporterObject { TriggerBoxEvents = volume, ObjParticleSystem = sparks, TintObject = tint, VisualRoot = pad,
            UseInteractionRotator = anchor },
            Kit.Box(2, 0.3f, 2, new(0, 0.15f, 0)), pad, volume.Object, anchor);

        // Moved to the edge and then turned, so the four angles place the knobs on the diagonals.
        static Part Knob(float yaw) => Form.Box(Paint.Gold, 0.26f, 0.2f, 0.26f, 0.05f).At(0, 0.12f, 0.94f).Turn(yaw: yaw);
    }

    /// <summary>Open at both ends. The texture goes around once.</summary>
    static Mesh Pipe(float radius, float height)
    {
        // There is one column more than there are sides. The first and the last are in the same
        // place but have texture positions 0 and 1. If they were shared, the last side would
        // squeeze the whole texture in backwards.
        const int Around = 20;
        const int Corners = (Around + 1) * 2;
        var (vertices, normals, texCoords, colors, triangles) =
            (new Vector3[Corners], new Vector3[Corners], new Vector2[Corners], new Color[Corners], new List<int>());
        for (int i = 0; i <= Around; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Around);
            // Top is 0 for the lower end and 1 for the upper, so a column's corners are at i * 2
            // and i * 2 + 1. The alpha falls from 0.9 at the bottom to 0 at the top, which makes
            // the beam fade out upwards.
            for (int top = 0; top < 2; top++)
                (vertices[i * 2 + top], normals[i * 2 + top], texCoords[i * 2 + top], colors[i * 2 + top]) =
                    (new(sin * radius, (top - 0.5f) * height, cos * radius), new(sin, 0, cos), new((float)i / Around, top),
                        Color.White.WithAlpha(0.9f - top * 0.9f));
            // Two triangles for each side, using this column and the next: for i = 0 they are 0,
            // 2, 1 and 1, 2, 3. The last column has no next one and is skipped.
            if (i < Around)
                triangles.AddRange([i * 2, i * 2 + 2, i * 2 + 1, i * 2 + 1, i * 2 + 2, i * 2 + 3]);
        }
        return new() { Name = "Pipe", Vertices = vertices, Normals = normals, TexCoords = texCoords, Colors = colors,
            Triangles = [.. triangles] };
    }

    static TeleportAvatar TeleportAvatar()
    {
        // The sparks rise from a ring and shrink to nothing over their lifetime, so they need no
        // fading.
        var swirl = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("twinkle", "#B9A6FF"), Rate = 60, Lifetime = new(0.5f, 0.9f), Speed = new(1.5f, 3),
            Size = new(0.1f, 0.3f),
            Shape = EmitterShape.Ring, Radius = 0.6f,
            Direction = Vector3.UnitY, SizeOverLife = Curve.Linear((0, 1), (1, 0)),
        };
        var teleport = new TeleportAvatar();
        // Puts the component, the swirl and the sound on one object. The caller gets only the
        // component, which belongs to that object.
        _ = new SceneObject("TeleportAvatar") { Components = { teleport, swirl,
            new AudioSource { Clip = Assets.Sound("world/teleport"), SpatialBlend = 1, MaxDistance = 30 } } };
        return teleport;
    }
}
