/*
 * Builds the templates for avatars and their bodies, and registers them by type in Fill. Walker
 * makes what local and remote avatars have in common; Local, Remote and Fill add the rest, and
 * WithPlate gives a nameplate to those that other players see. Body is a template of its own,
 * because Walker has no skeleton. Many components are both attached to an object and referred to
 * by another component, so both places must get the same instance.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Physics;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Players' avatars, and the skeleton for bodies that players build.</summary>
public static class AvatarTemplates
{
    static readonly int playerLayer = LayerUtil.GetLayerNumber(LayerFlags.Player);

    /// <summary>The local player's avatar: with cameras, controlled by mouse or touch.</summary>
    public static SceneObject Local(bool touch = false)
    {
        // This one source goes both to AvatarSound, which controls it, and onto the child object
        // "Wind" below. Two separate instances would leave AvatarSound with a source that is on no
        // object.
        var wind = new AudioSource { Clip = Assets.Sound("ambient/wind"), Loop = true, PlaysOnStart = false };
        var avatar = Walker("LocalAvatar").With(TakesHits(), new AvatarPickupOwner(), new AvatarEquipable(), new UseInteractorHandler(),
            Sounds(wind), new AvatarFader { FadeShaders = MeshBuilder.FadeShaders },
            new AvatarLocal { CamerasTemplate = touch ? CameraTemplates.Mobile() : CameraTemplates.Desktop(), HasStick = touch });
        avatar.Children.Add(new SceneObject("Wind") { Components = { wind } });
        return avatar;
    }

    /// <summary>
    /// Has neither cameras nor AvatarSound, which only the local player's avatar gets, but a bumper
    /// and a nameplate.
    /// </summary>
    public static SceneObject Remote() =>
        WithPlate(Walker("RemoteAvatar").With(TakesHits(), new AvatarPickupOwner(), new AvatarBumper(),
            new AvatarFader { FadeShaders = MeshBuilder.FadeShaders }, new AvatarRemote()));

    /// <summary>
    /// Creates a new component for each call, because a component belongs to one object and both
    /// kinds of avatars need one.
    /// </summary>
    static InteractionDataHandler TakesHits() => new() { LooksForParent = false };

    /// <summary>
    /// Local depends on the kind of input, so the pool has to be filled for either touch or mouse.
    /// The preview avatar is an empty object on the player layer, and the remote builder is a plain
    /// Walker with a plate, without the components for hits and pickups.
    /// </summary>
    internal static void Fill(TemplatePool pool, bool touch)
    {
        pool.Add<QBAvatarLocal>(Local(touch));
        pool.Add<QBAvatarRemote>(Remote());
        pool.Add<QBBuildModeAvatarLocal>(BuilderTemplates.Local());
        pool.Add<QBBuildModeAvatarRemote>(WithPlate(Walker("RemoteBuilder")));
        pool.LaserPointer = BuilderTemplates.Pointer();
        pool.Add<QBPreviewAvatar>(new SceneObject("PreviewAvatar") { Layer = playerLayer });
        pool.Add<QBBody>(Body());
        pool.AvatarInputControllerAndroidSettings =
            new AvatarInputControllerAndroidSettings { DotEvaluator = Curve.Smooth((0, 0), (0.7f, 0.1f), (1, 1)) };
        // The pool refers to the settings directly. The object only gives the component an owner,
        // so its reference is dropped.
        _ = new SceneObject("TouchSteering") { Components = { pool.AvatarInputControllerAndroidSettings } };
    }

    /// <summary>An avatar whose body comes from the server.</summary>
    static SceneObject Walker(string name)
    {
        // Attached to the child "Breath" in front of the face, and passed to
        // AvatarWaterRippleEffect as its AirBubbles. It doesn't play on start, so bubbles appear
        // only when something starts them.
        var bubbles = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/bubble") }, StartColor = "#E8F8FFC0",
            PlaysOnStart = false, Rate = 7, Speed = 1.4f, Size = new(0.06f, 0.18f),
            Direction = Vector3.UnitY, Angle = 10, Radius = 0.12f, SizeOverLife = Curve.Linear((0, 0.6f), (1, 1.3f)),
        };
        // The screen's object must carry a ParticleSystem and a Billboard: AvatarLevelUp takes
        // both from it below, and the object itself becomes a child of the avatar.
        var levelUp = LevelScreens.LevelUp();
        return new(name)
        {
            Layer = playerLayer,
            Components = { new CapsuleCollider { Radius = 0.45f, Height = 1.9f, Center = new(0, 0.95f, 0) }, new Body(),
                new ClosestPointCapsule(), new AvatarEnabledChangeHandler(), new AvatarWaterRippleEffect { AirBubbles = bubbles },
                new BulletImpactVisualizer { Kind = PoolEnums.AvatarBulletImpact },
                new AvatarLevelUp { Particles = levelUp.Get<ParticleSystem>()!, LevelText = levelUp.Get<Billboard>()!,
                    OwnMaterial = Billboard.MakeMaterial("UnlitThroughWalls") } },
            Children = { levelUp,
                new SceneObject("Breath") { Transform = { LocalPosition = new(0, 1.325f, 0.4f) }, Components = { bubbles } } },
        };
    }

    /// <summary>
    /// Returns the same avatar with two additions: the plate as a child, so that it moves along,
    /// and the handler that refers to it.
    /// </summary>
    static SceneObject WithPlate(SceneObject avatar)
    {
        var plate = Plate();
        // Hidden here and not in Plate, because the test scene uses plates straight from Plate and
        // needs them visible.
        plate.SetVisible(false);
        avatar.Children.Add(plate.Object);
        return avatar.With(new AvatarUIHandlerRemote { Plate = plate, IconMaterial = Billboard.MakeMaterial(),
            IconMaterialVisibleThroughWalls = Billboard.MakeMaterial("UnlitThroughWalls") });
    }

    /// <summary>
    /// The nameplate above the head: the name, bars below it, the level on their left, an arrow that points down to the avatar, and an icon
    /// while the player writes.
    /// </summary>
    public static AvatarNameplate Plate()
    {
        // All four billboards get the same SteadyUntil. With different values, the parts of the
        // plate would no longer keep together.
        const float Near = 4;
        var label = new Billboard { Size = 0.24f, SteadyUntil = Near, Backing = "#0D121A70" };
        // The shape has four corners, but the last two are both at (0, -0.04), so it is a triangle
        // that points down.
        var icon = new Billboard { Offset = new(0, 0.32f), MaxDistance = 80, SteadyFrom = 10, SteadyUntil = Near,
            Shapes = [new(new(-0.09f, 0.08f), new(0.09f, 0.08f), new(0, -0.04f), new(0, -0.04f), Color.White)] };
        var badge = new Billboard { Offset = new(-0.76f, -0.115f), MaxDistance = 25, SteadyUntil = Near, ShowsPicture = true };
        var writes = new Billboard { Offset = new(0, 0.66f), SteadyFrom = 10, SteadyUntil = Near, ShowsPicture = true };
        var plate = new AvatarNameplate { Label = label, Icon = icon, Badge = badge };
        // The new object becomes the owner of the components, and callers reach it through the
        // Object of the returned plate. The billboard for the writing icon is also the Sign of the
        // chat handler.
        _ = new SceneObject("Plate") { Transform = { LocalPosition = new(0, AvatarNameplate.Height, 0) },
            Components = { plate, icon, label, badge, writes, new SayChatBubbleHandler { Sign = writes } } };
        return plate;
    }

    static AudioSource StepSource() => new() { PlaysOnStart = false, SpatialBlend = 1, Volume = 0.35f, MinDistance = 3, MaxDistance = 25 };

    /// <summary>
    /// Three clips for each ground: On("wet") loads "steps/wet-1" to "steps/wet-3". File names
    /// don't always follow the enum: Parkeur uses "metal" and WhatEver uses "wood". A new ground
    /// needs all three files.
    /// </summary>
    static Dictionary<MaterialSound, AudioClip[]> Steps()
    {
        AudioClip[] On(string ground) =>
            [Assets.Sound($"steps/{ground}-1"), Assets.Sound($"steps/{ground}-2"), Assets.Sound($"steps/{ground}-3")];
        return new()
        {
            [MaterialSound.Soft] = On("soft"), [MaterialSound.Hard] = On("hard"), [MaterialSound.Wet] = On("wet"),
            [MaterialSound.Parkeur] = On("metal"), [MaterialSound.Bouncy] = On("bouncy"), [MaterialSound.WhatEver] = On("wood"),
        };
    }

    static AvatarSound Sounds(AudioSource wind) => new()
    {
        Wind = wind,
        SoundTouchParkeur = Assets.Sound("player/wall-jump"), SoundTouchBouncy = Assets.Sound("player/bounce"),
        SoundJump = Assets.Sound("player/jump"), SoundLand = Assets.Sound("player/land"), SoundLandHard = Assets.Sound("player/land-hard"),
        SoundHurt = Assets.Sound("player/hurt"),
    };

    /// <summary>A skeleton with all animations and footstep sounds. Cube models are attached to it.</summary>
    public static QBBodyObject Body()
    {
        // The renderer starts disabled. AvatarBlobShadowController gets it as its BlobProjector
        // below.
        var shadow = new SceneObject("Shadow")
        {
            Transform = { LocalScale = new(2.2f) },
            Components = { new MeshFilter { Mesh = Shapes.Plate },
                new MeshRenderer { SharedMaterial = new("UnlitFade") { MainTexture = Assets.Texture("effects/blob-shadow") },
                    Shadows = ShadowMode.Off, Enabled = false } },
        };
        var (bones, animation, skeleton) =
            (new BodyData(), new AnimationPlayer { Clips = Movements.All, PlayOnStart = "Idle" }, Skeleton());
        // The bones are in the order of BodyData.PartNames, so an index of a part is also an index
        // here. Each name must exist in Skeleton; a renamed bone makes Find return null and this
        // line throw. Movements also addresses bones by name.
        bones.PartBones = [.. BodyData.PartNames.Select(name => skeleton.Find(name)!.Transform)];
        var accessories = new BodyAccessories { Head = skeleton.Find("Head")!, Torso = skeleton.Find("Torso")! };
        var (movement, blob, blinker) =
            (new BoneAnimation { AvatarAnimation = animation, Footsteps = Steps(), Stroke = Assets.Sound("player/swim"),
                Death = Assets.Sound("player/death") },
            new AvatarBlobShadowController { BlobProjector = shadow.Get<MeshRenderer>()! },
            new AvatarBlinker { BlinkMaterial = new("UnlitFade") { Color = Color.White.WithAlpha(0.45f) }, Layer = playerLayer });
        var body = Kit.Thing("Body",
            new QBBodyObject { BodyData = bones, Accessories = accessories, BoneAnimation = movement, AvatarBlobShadowController = blob,
                AvatarBlinker = blinker },
            Kit.Box(0.8f, 2, 0.6f, new(0, 1, 0)), skeleton, shadow);
        // Puts the components that QBBodyObject refers to on its own object, with a source for the
        // footsteps. The clips for them are in BoneAnimation.
        body.Object.With(bones, accessories, animation, movement, blob, blinker, StepSource());
        // Comes after the skeleton and the shadow are attached, so that they get the player layer
        // too.
        body.Object.SetLayerBelow(playerLayer);
        return body;
    }

    /// <summary>
    /// Bones for parts made of cubes with an edge of 0.1 units. The largest possible parts, stacked, make an avatar two units tall. Arm
    /// bones lie along the arms. Lower leg bones are rotated, so that the knees above them bend.
    /// </summary>
    static SceneObject Skeleton() => new("Skeleton")
    {
        Children =
        {
            Bone("Torso", new(0, 0.59f, 0)).Holding(
                Bone("Head", new(0, 0.69f, 0)), Bone("RArm", new(0.36f, 0.54f, 0), new(355.2f, 359, 282)),
                Bone("LArm", new(-0.36f, 0.54f, 0), new(6.2f, 358.5f, 76.2f)), Bone("Holster", new(0, 0.3f, -0.26f))),
            Leg("R", 0.155f, 0), Leg("L", -0.155f, 0.1f),
        },
    };

    /// <summary>
    /// The hip is 0.4 above the ground and the knee 0.2 below the hip, which leaves 0.2 down to the
    /// sole. Movements computes steps and crouches with the same 0.2 as its Bone, so change both
    /// together, or feet will sink or slide. Animations turn the knee, while the lower leg below it
    /// keeps its own fixed rotation of -90 degrees. The shift moves only the left lower leg, by
    /// 0.1.
    /// </summary>
    static SceneObject Leg(string side, float x, float shift) => Bone($"{side}UpLeg", new(x, 0.4f, 0)).Holding(
        Bone($"{side}Knee", new(0, -0.2f, 0)).Holding(Bone($"{side}LowLeg", new(0, 0, shift), new(0, -90, 0))));

    static SceneObject Bone(string name, Vector3 place, Vector3 angles = default) =>
        new(name) { Transform = { LocalPosition = place, LocalAngles = angles } };
}
