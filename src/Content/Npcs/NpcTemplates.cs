/*
 * Builds the templates for the oculus, the ghost and the sentry gun, along with the gun's beams,
 * the oculus icon and the range line, and puts them into a TemplatePool. Fill is the way in and
 * calls one builder for each template. A builder joins Form parts into meshes, makes the
 * components, connects them by reference and returns the main component, from which the scene
 * object is reached through Object. Eye, Irises and LineRange serve more than one template and
 * make new objects on each call. The only shared state is the table of iris colors, which is just
 * read.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Physics;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The NPCs: the oculus, ghosts and the sentry gun with its beams.</summary>
static class NpcTemplates
{
    /// <summary>
    /// Irises makes one iris for each entry, in this order, for the oculus as well as for its icon.
    /// The Server entry is the one that starts visible, so without it no iris would show at first.
    /// </summary>
    static readonly (QBTeam Team, Color Color)[] irises =
    [
        (QBTeam.Blue, Paint.TeamBlue), (QBTeam.Red, Paint.TeamRed), (QBTeam.Green, Paint.TeamGreen), (QBTeam.Yellow, Paint.TeamYellow),
        (QBTeam.Server, Paint.Purple),
    ];

    /// <summary>
    /// The three NPCs are added under a type of the model, while the icon, the beams and the range
    /// line have properties of their own. The ice beam needs nothing beyond a plain SentryGunBeam,
    /// so it comes straight from Beam. The fire beam has flames too and has its own builder.
    /// </summary>
    internal static void Fill(TemplatePool pool)
    {
        pool.Add<QBAdvancedGhost>(Oculus());
        pool.GhostEditorIconObject = OculusIcon();
        pool.Add<QBGhostInstance>(Ghost());
        pool.Add<QBSentryGun>(SentryGun());
        pool.FireBeamObject = FireBeam();
        pool.LineRangeIndicator = LineRange();
        pool.IceBeamObject = Beam(new SentryGunBeam(), "IceBeam", 0.35f, "#7CD0FF");
    }

    /// <summary>An eye that builders cover with cubes. It looks forward.</summary>
    static AdvancedGhostObject Oculus()
    {
        // The slap sound has two users: the visualization plays it for weapon hits and the eye
        // weapon for the damage that it does. Both hold the same source.
        var (ball, moving, hurt, strikes) =
            (Eye(), Kit.Sound("world/oculus", 25), Kit.Sound("world/oculus-hurt"), Kit.Sound("items/slap-1"));
        // Only the sound of movement loops. The other two are left as Kit.Sound makes them.
        moving.Loop = true;
        var eye = new GhostEye { EyeBall = ball.Transform };
        var visible = new AdvancedGhostVisualizaton
        {
            GhostEye = eye, Moving = moving, ReceiveDamage = hurt, WeaponHitSound = strikes,
            Blinker = new() { BlinkMaterial = new("UnlitFade") { Color = Color.White.WithAlpha(0.5f) } },
        };
        // Players who get past the cubes to the eye are thrown back.
        var (solid, throws) = (new SphereCollider { Radius = 0.9f, IsTrigger = true }, new AdvancedGhostEyeWeapon { DoDamage = strikes });
        // The blinker is created within the visualization, but a property only refers to it. It
        // has to be listed here as well to become a component of this object. The shift to height
        // 1 puts the eye at the center of the outer collider, and the trigger's radius of 0.9 is
        // that of the eyeball, just inside the outer radius of 1.
        var visualization = new SceneObject("Visualization")
        {
            Layer = LayerUtil.GetLayerNumber(LayerFlags.Player), Components = { solid, visible, visible.Blinker, eye, throws },
            Children = { ball, moving.Object, hurt.Object, strikes.Object },
        }.At(0, 1);
        var behavior = new AdvancedGhostBehaviour { GhostVisualization = visible };
        // Irises also hangs the irises below the ball, so this call is what gives the eye its
        // colored part, besides filling the list for the tint.
        var tint = new AdvancedGhostTintObject { TeamIrisObjects = Irises(ball) };
        var handler = new ClientSideNPCInteractionHandler { LooksForParent = false };
        var ghost = Kit.Thing("Oculus", new AdvancedGhostObject { TintObject = tint, Behavior = behavior, InteractionHandler = handler },
            new SphereCollider { Center = new(0, 1, 0), Radius = 1 },
            new SceneObject("Behaviour") { Components = { behavior }, Children = { visualization } });
        // The ghost already refers to the tint and the handler, but they become components of its
        // object only here. The offset repeats the center of the collider and has to change with
        // it.
        ghost.Object.With(tint, handler, new ClosestPointSphere { Offset = new(0, 1, 0) });
        return ghost;
    }

    /// <summary>
    /// The pink ring lies 0.68 in front of the center with a radius of 0.56, so it is sqrt(0.68² +
    /// 0.56²) = 0.88 away from it. That is just below the surface at 0.9, and half of the ring
    /// stays visible as a rim around the iris.
    /// </summary>
    static SceneObject Eye() => MeshBuilder.Object("Eye",
        Form.Ball(Paint.White, 0.9f),
        Form.Ring("#E8B4B0", 0.56f, 0.05f).Turn(pitch: 90).At(0, 0, 0.68f));

    /// <summary>One iris for each team, of which one is visible.</summary>
    static List<OculusTeamSceneObject> Irises(SceneObject eye)
    {
        var shown = new List<OculusTeamSceneObject>();
        foreach (var (team, color) in irises)
        {
            // Each flattened ball reaches a little further forward than the one before, so that
            // none is hidden: the iris to 0.78 + 0.5 * 0.35 = 0.955, the pupil to 0.89 + 0.27 *
            // 0.4 = 0.998 and the highlight to 0.95 + 0.08 = 1.03.
            var iris = MeshBuilder.Object($"Iris{team}",
                Form.Ball(color, 0.5f).Scale(1, 1, 0.35f).At(0, 0, 0.78f),
                Form.Ball(Paint.Ink, 0.27f).Scale(1, 1, 0.4f).At(0, 0, 0.89f),
                Form.Ball(Paint.White, 0.08f).At(0.16f, 0.18f, 0.95f));
            // The table has Server once, so exactly one iris starts active. The others exist from
            // the start and only need to be switched on.
            iris.ActiveSelf = team == QBTeam.Server;
            eye.Children.Add(iris);
            shown.Add(new(team, iris));
        }
        return shown;
    }

    static AdvancedGhostIcon OculusIcon()
    {
        // The eye, the body and the range line all go to height 1, where the eye of the real
        // oculus is. The body is an empty object that only provides a transform.
        var (eye, body, range) = (Eye(), new SceneObject("Body"), LineRange());
        var icon = new AdvancedGhostIcon { GhostBody = body.Transform, TeamIrisObjects = Irises(eye), LineRangeIndicator = range };
        // The new object needs no variable. Listing the component connects the two, and the object
        // can then be reached from it, as range.Object does here with the result of LineRange.
        _ = new SceneObject("OculusIcon") { Components = { icon }, Children = { eye.At(0, 1), body.At(0, 1), range.Object.At(0, 1) } };
        return icon;
    }

    /// <summary>Two crossed strips, so that the line is visible from above as well as from the side.</summary>
    static LineRangeIndicator LineRange()
    {
        var dots = new Material("UnlitFade") { MainTexture = Assets.Texture("lines/dots"), Color = "#FFB224" };
        // Both strips use the same material, which the indicator also gets as LineDotMaterial, so
        // a change to it shows on both.
        var (flat, upright) = (Strip("Flat", 0), Strip("Upright", 90));
        var range = new LineRangeIndicator { RangeIndicator = flat.Get<MeshRenderer>()!,
            RangeIndicatorBackside = upright.Get<MeshRenderer>()!, LineDotMaterial = dots };
        _ = new SceneObject("LineRange") { Components = { range }, Children = { flat, upright } };
        return range;

        // The box has no height, which makes it a flat sheet, and the scale stretches it to 5 by
        // 2. Pitch turns it around its long side, so the strips at 0 and 90 degrees cross along
        // that line.
        SceneObject Strip(string name, float pitch) => new(name)
        {
            Transform = { LocalAngles = new(pitch, 0, 0), LocalScale = new(5, 1, 2) },
            Components = { new MeshFilter { Mesh = Shapes.Box(new(1, 0, 1)) },
                new MeshRenderer { SharedMaterial = dots, Shadows = ShadowMode.Off } },
        };
    }

    static Mesh GhostMesh()
    {
        // The turned outline gives pairs of radius and height. It starts on the axis at the top,
        // runs down to the hem and returns to the axis at 0.5, which closes the body from below.
        // The remaining balls are the eyes, the mouth and the hands.
        var parts = new List<Part>
        {
            Form.Turned("#DCE8FF",
                new(0, 1.9f), new(0.3f, 1.84f), new(0.52f, 1.62f), new(0.6f, 1.3f),
                new(0.62f, 0.5f), new(0.55f, 0.4f), new(0, 0.5f)).Glowing(0.35f),
            Form.Ball(Paint.Ink, 0.1f).Scale(1, 1.5f, 1).At(-0.19f, 1.42f, 0.55f),
            Form.Ball(Paint.Ink, 0.1f).Scale(1, 1.5f, 1).At(0.19f, 1.42f, 0.55f),
            Form.Ball(Paint.Ink, 0.11f).At(0, 1.08f, 0.57f),
            Form.Ball("#DCE8FF", 0.15f).At(-0.63f, 1.05f, 0.18f).Glowing(0.35f),
            Form.Ball("#DCE8FF", 0.15f).At(0.63f, 1.05f, 0.18f).Glowing(0.35f),
        };
        // Seven balls make the wavy hem, 360 / 7 = 51.4 degrees apart. Each is moved outward first
        // and turned afterwards, so it travels around the ghost's axis instead of spinning in
        // place. The 7f avoids whole-number division, which would leave the last gap wider than
        // the others.
        for (int i = 0; i < 7; i++)
            parts.Add(Form.Ball("#DCE8FF", 0.2f).At(0, 0.42f, 0.44f).Turn(yaw: i * 360 / 7f).Glowing(0.35f));
        return MeshBuilder.Join([.. parts]);
    }

    static GhostObject Ghost()
    {
        var sheet = GhostMesh();
        var mist = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/soft") }, StartColor = "#C8D8FF60", Rate = 8,
            Lifetime = new(0.8f, 1.4f),
            Speed = new(0.2f, 0.5f), Size = new(0.4f, 0.8f),
            Shape = EmitterShape.Ball, Radius = 0.4f, AlphaOverLife = Curve.Smooth((0, 0), (0.3f, 1), (1, 0)),
        };
        // Marker and body share one mesh, so their outlines always match. The marker then gets a
        // single translucent material that shows through walls, while the body keeps the colors of
        // its parts and carries the mist.
        var (marker, body) = (MeshBuilder.Object("Marker", sheet), MeshBuilder.Object("Ghost", sheet).With(mist));
        marker.Get<MeshRenderer>()!.SharedMaterial = new("UnlitThroughWalls") { Color = "#9A6BE060" };
        return Kit.Thing("GhostInstance", new GhostObject { Marker = marker, Body = body },
            new SphereCollider { Center = new(0, 1, 0), Radius = 0.9f }, marker, body);
    }

    /// <summary>The gun on a tower that the builder has made. Each quarter of its health is a quarter of the bar.</summary>
    static QBSentryGunObject SentryGun()
    {
        var tower = MeshBuilder.Object("Tower",
            Form.Tube(Paint.Slate, 0.62f, 0.24f).At(0, 0.12f),
            Form.Tube(Paint.Steel, 0.4f, 0.9f, 0.28f).At(0, 0.65f),
            Form.Ring(Paint.Gold, 0.36f, 0.06f).At(0, 1.12f),
            Form.Tube(Paint.Ink, 0.2f, 0.12f).At(0, 1.14f),
            Claw(0), Claw(120), Claw(240));
        var glow = Kit.Shine("Glow", "glow", "#FF8A40", 1.9f).At(0, 1.45f);
        // The gun has one orb and two materials for it. It starts with fire, and the script holds
        // both so that it can swap them.
        var (fire, ice) = (Orb("#FF9A4A"), Orb("#7CD0FF"));
        var orb = MeshBuilder.Object("Orb", Form.Ball(Color.White, 0.3f).Glowing(0.8f)).At(0, 1.45f);
        orb.Get<MeshRenderer>()!.SharedMaterial = fire;
        // Starts switched off. The script gets the effect as SmokeEffect and decides when it
        // smokes.
        var smoke = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/smoke") }, StartColor = "#60606090",
            Emits = false, Rate = 8,
            Lifetime = new(1.2f, 2), Speed = new(0.8f, 1.4f), Size = new(0.6f, 1),
            Direction = Vector3.UnitY, Angle = 12, AlphaOverLife = Curve.Smooth((0, 0), (0.2f, 1), (1, 0)),
            SizeOverLife = Curve.Linear((0, 0.5f), (1, 1.5f)),
        };
        var health = MeshBuilder.Object("Health", Form.Box(Paint.Green, 1, 0.12f, 0.05f).Glowing(0.6f)).At(0, 2.15f);
        // One looping source serves both kinds of beam. It starts with the clip for fire, in step
        // with the orb's first material, and the script has a clip for each kind.
        var sound = Kit.Sound("items/flamethrower");
        sound.Loop = true;
        var script = new SentryGunScript
        {
            SentryRenderer = orb.Get<MeshRenderer>()!, GlowPlane = glow.Transform, GlowPlaneRenderer = glow.Get<MeshRenderer>()!,
            MaterialFireBeam = fire,
            MaterialIceBeam = ice, AudioClipFireBeam = Assets.Sound("items/flamethrower"),
            AudioClipIceBeam = Assets.Sound("items/heal-ray"), AudioSource = sound,
            BlinkDamageMaterial = new("UnlitFade") { Color = "#FF4030A0" },
            SmokeEffect = smoke, HealthPivot = health.Transform,
        };
        var visual = new SceneObject("Visual") { Components = { script },
            Children = { tower, orb, glow, health, new SceneObject("Smoke") { Components = { smoke } }.At(0, 1.4f) } };
        var handler = new ClientSideNPCInteractionHandler { LooksForParent = false };
        // The 1.3 is a radius here but a full width in the boxes below, so the field reaches 1.3 -
        // 0.65 = 0.65 beyond the sides of the gun. The force field gets this collider and also the
        // volume around it, and both must belong together.
        var field = new CapsuleCollider { Radius = 1.3f, Height = 4.4f, Center = new(0, 1, 0) };
        var volume = Kit.Volume(field);
        volume.Object.Add(new ForceField { TriggerBoxEvents = volume, Trigger = field });
        // The sound hangs below the gun itself rather than below the visual, and both the gun and
        // its script refer to it. The boxes are 2 high with their center at 1, so they stand on
        // the ground.
        var gun = Kit.Thing("SentryGun",
            new QBSentryGunObject { SentryGunScript = script, AudioSource = sound, InteractionHandler = handler },
            Kit.Box(1.3f, 2, 1.3f, new(0, 1, 0)), visual, sound.Object, volume.Object,
            // Builders select the gun with this collider. Players and shots pass through.
            new SceneObject("Body") { Components = { Kit.Box(1.3f, 2, 1.3f, new(0, 1, 0)) } });
        gun.Object.With(handler);
        return gun;

        // The order matters: the claw is tilted around its own center, moved out to the rim and
        // only then turned around the tower. With the yaw before the move, all three claws would
        // end up in the same place.
        static Part Claw(float yaw) => Form.Tube(Paint.Steel, 0.05f, 0.5f).Turn(pitch: -18).At(0, 1.35f, 0.42f).Turn(yaw: yaw);

        // Takes the shader of the built meshes, so that the white orb is drawn like the other
        // parts and gets its color from the material.
        static Material Orb(Color color) => new(MeshBuilder.Material.Shader) { Color = color };
    }

    static SentryGunBeam FireBeam()
    {
        var flames = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/flame") }, Rate = 40, Lifetime = new(0.3f, 0.5f),
            Speed = new(1, 3),
            Size = new(0.4f, 0.9f), Angle = 10, Turn = new(0, 360),
            SizeOverLife = Curve.Linear((0, 0.4f), (1, 1)), AlphaOverLife = Curve.Smooth((0, 1), (1, 0)),
        };
        // The flames are passed in as a particle system and get their object afterwards, because
        // the beam has no object to hang them on until Beam has made one.
        var beam = Beam(new SentryGunFireBeam { FireParticles = flames }, "FireBeam", 0.35f, "#FF8A40");
        beam.Object.Children.Add(new SceneObject("Flames") { Components = { flames } });
        return beam;
    }

    /// <summary>The gun chooses the material by the type of the beam, which is the same for all beams of a template.</summary>
    static SentryGunBeam Beam(SentryGunBeam beam, string name, float width, Color color)
    {
        // The caller creates the beam and so decides its type, and this method adds the line and
        // the object. Both material slots get the same instance, so a change to it affects the
        // whole line.
        var looks = new Material("Particle") { MainTexture = Assets.Texture("effects/beam"), Color = color };
        var line = new LineRenderer { Width = width, SharedMaterials = [looks, looks] };
        beam.LineRenderer = line;
        _ = new SceneObject(name) { Components = { line, beam } };
        return beam;
    }
}
