/*
 * Builds the templates for flags, checkpoints, goals, stars, coins, crystals, chests and the parts
 * of the item hunt, and puts them into the pool. Fill calls one method for each. Most of them
 * follow the same path: make models from parts, make the trigger volume, sound and other
 * components, then let Kit.Thing join them under one root. A component that refers to another does
 * not mount it, so volumes, sounds and anchors also have to be passed on as children. Sparkles are
 * shared through the pool and found by their PoolEnums value. Coin and Crystal are shapes that
 * more than one template can use.
 */
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Objects that players race to, collect and carry.</summary>
static class GoalTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        // Items name their sparkle by this value and hold no reference to it, so each kind that
        // Star, Spinning or a chest uses has to be kept here.
        pool.Keep(PoolEnums.StarSparkle, 4, Sparkle("star", "#FFE9A0"));
        pool.Keep(PoolEnums.OrangeStarSparkle, 4, Sparkle("star", "#FFD0A0"));
        pool.Keep(PoolEnums.CoinSparkle, 4, Sparkle("twinkle", "#FFE08A"));
        pool.Keep(PoolEnums.CrystalSparkle, 4, Sparkle("twinkle", "#E2B8FF"));
        pool.Add<QBFlag>(Flag());
        pool.Add<TimeAttackFlag>(TimeAttackFlag());
        pool.Add<QBCheckpoint>(Checkpoint());
        pool.Add<QBGoal>(Goal());
        pool.Add<QBCollectible>(Star("Star", Paint.Gold, "#FFE9A0", PoolEnums.StarSparkle));
        // The golden star has the entry for QBCollectible, so the orange one, made by the same
        // method, goes into a field of its own.
        pool.QBCollectibleFantaTemplate = Star("OrangeStar", Paint.Orange, "#FFD0A0", PoolEnums.OrangeStarSparkle);
        pool.Add<QBGameCoin>(GameCoin());
        pool.Add<QBGameCoinChest>(CoinChest());
        pool.Add<QBGamePoint>(GamePoint());
        pool.Add<QBGamePointChest>(GamePointChest());
        pool.Add<CollectTheItem>(CollectTheItem());
        pool.Add<CollectTheItemCollectableInstance>(Collectable());
        pool.Add<CollectTheItemDropOff>(DropOff());
        pool.CollectTheItemDropOffArrowTemplate = Arrow();
        // The sound does not start by itself; whoever plays the particles has to start it too.
        pool.CollectTheItemParticles = Effects.Once("Delivered", "star", "#FFD76A", count: 36, speed: 6, size: 0.4f, gravity: 7)
            .With(new AudioSource { Clip = Assets.Sound("world/delivered"), PlaysOnStart = false, SpatialBlend = 1, MinDistance = 5,
                MaxDistance = 50 });
    }

    /// <summary>
    /// Pole and cloth are separate objects, so that the cloth can turn and be tinted while the pole
    /// stands still. The rings at 1.72 and 2.66 enclose a cloth of height 0.9 that hangs at 2.2,
    /// from 1.75 to 2.65.
    /// </summary>
    static (SceneObject Pole, SceneObject Cloth) Banner(Color top, params ReadOnlySpan<Part> cloth) =>
        (MeshBuilder.Object("Pole",
            Form.Tube(Paint.Stone, 0.42f, 0.16f).At(0, 0.08f),
            Form.Tube(Paint.Wood, 0.055f, 2.7f).At(0, 1.45f),
            Form.Ball(top, 0.12f).At(0, 2.86f),
            Form.Ring(Paint.Gold, 0.06f, 0.03f).At(0, 1.72f),
            Form.Ring(Paint.Gold, 0.06f, 0.03f).At(0, 2.66f)),
         MeshBuilder.Object("Cloth", cloth));

    static FlagObject Flag()
    {
        // The cloth is white so that the tint decides its color.
        var (pole, cloth) = Banner(Paint.Gold, Form.Cloth(Paint.White, 1.15f, 0.9f));
        (cloth.Transform.LocalPosition, var volume, var anchor) =
            (new(0.05f, 2.2f, 0), Kit.Volume(1.4f, 2, 1.4f, new(0, 1, 0)), Kit.UseAnchor());
        var sound = Kit.Sound("world/flag");
        // Refers to the renderer of the cloth alone, so the pole keeps its colors.
        var tint = new FlagTintObject { MeshRenderer = cloth.Get<MeshRenderer>()! };
        cloth.With(tint, Spin());
        var visual = new SceneObject("Visual") { Children = { pole, cloth } };
        // The box of 1 by 2.8 by 1 encloses the whole flag, while the volume that triggers it is
        // wider and ends at y 2.
        return Kit.Thing("Flag",
            new FlagObject { VisualObject = visual, TriggerBoxEvents = volume, AudioSource = sound, TintObject = tint,
                UseInteractionRotator = anchor },
            Kit.Box(1, 2.8f, 1, new(0, 1.4f, 0)), visual, volume.Object, sound.Object, anchor, Enabling(visual));
    }

    static FlagObject TimeAttackFlag()
    {
        // The cloth is 5 by 4 squares. They are 0.235 wide but only 0.23 apart, so they overlap
        // slightly and leave no gaps. An even sum of x and y is white: (0, 0) is white and (1, 0)
        // is dark. The sine shifts whole columns back and forth, which looks like a wave.
        var squares = new List<Part>();
        for (int x = 0; x < 5; x++)
            for (int y = 0; y < 4; y++)
                squares.Add(Form.Box((x + y) % 2 == 0 ? Paint.White : Paint.Ink, 0.235f, 0.235f, 0.05f, 0.01f)
                    .At(0.13f + x * 0.23f, (y - 1.5f) * 0.23f, MathF.Sin(x * 1.1f) * 0.06f));
        var (pole, cloth) = Banner(Paint.Red, [.. squares]);
        (cloth.Transform.LocalPosition, var volume, var anchor) =
            (new(0.05f, 2.2f, 0), Kit.Volume(1.4f, 2, 1.4f, new(0, 1, 0)), Kit.UseAnchor());
        var sound = Kit.Sound("world/goal");
        var tint = new FlagTintObject { MeshRenderer = cloth.Get<MeshRenderer>()! };
        cloth.With(tint, Spin());
        // Each layer is smaller but thicker than the one before (0.14, 0.18 and 0.2), so dial and
        // hand stand out on both faces of the watch.
        var watch = MeshBuilder.Object("Watch",
            Form.Disc(Paint.Gold, 0.24f, 0.14f),
            Form.Disc(Paint.White, 0.19f, 0.18f),
            Form.Box(Paint.Red, 0.035f, 0.16f, 0.2f).At(0, 0.06f),
            Form.Tube(Paint.Gold, 0.05f, 0.12f).At(0, 0.29f)).At(0, 1.2f);
        var visual = new SceneObject("Visual") { Children = { pole, cloth, watch } };
        return Kit.Thing("TimeAttackFlag",
            new FlagObject { VisualObject = visual, TriggerBoxEvents = volume, AudioSource = sound, TintObject = tint,
                UseInteractionRotator = anchor },
            Kit.Box(1, 2.8f, 1, new(0, 1.4f, 0)), visual, volume.Object, sound.Object, anchor, Enabling(visual));
    }

    /// <summary>Flags rotate, so that they are recognizable from every side.</summary>
    static RotateLocal Spin() => new() { RotationSpeed = 180 / MathF.PI };

    /// <summary>Grays the object out while it can't be reached.</summary>
    static SceneObject Enabling(SceneObject visual)
    {
        // The component that grays is on the visual, and the controller that switches it is on an
        // object beside it.
        var gray = new GreyOutObjectScript { GrayMaterial = MeshBuilder.Gray };
        visual.Add(gray);
        return new("Enabling") { Components = { new WorldObjectEnableController { GreyOutObjectScript = gray } } };
    }

    static QBCheckpointObject Checkpoint()
    {
        // Made apart from the stand because the animation moves only the lamp.
        var lamp = MeshBuilder.Object("Lamp",
            Form.Turned(Paint.Teal, new(0, 0.34f), new(0.24f, 0.06f), new(0, -0.3f)).Glowing(0.65f),
            Form.Ring(Paint.Gold, 0.38f, 0.045f),
            Form.Ring(Paint.Gold, 0.38f, 0.045f).Turn(pitch: 90)).At(0, 2.1f);
        var stand = MeshBuilder.Object("Stand",
            Form.Tube(Paint.Stone, 0.5f, 0.16f).At(0, 0.08f),
            Form.Tube(Paint.Teal, 0.4f, 0.1f).At(0, 0.17f),
            Form.Tube(Paint.Wood, 0.09f, 1.4f, 0.06f).At(0, 0.9f),
            Form.Tube(Paint.Gold, 0.16f, 0.1f, 0.22f).At(0, 1.6f));
        // The clip finds its target by the name "Lamp", so renaming the object would stop the
        // animation. Each curve ends in the state it started from, as 720 degrees are two full
        // turns, so the lamp is at rest again after 1.2.
        var reached = new AnimationClip("CheckpointReach", 1.2f)
        {
            { "Lamp", Channel.Y, Curve.Smooth((0, 0), (0.3f, 0.55f), (1.2f, 0)) },
            { "Lamp", Channel.Yaw, Curve.Smooth((0, 0), (1.2f, 720)) },
            { "Lamp", Channel.ScaleX, Curve.Smooth((0, 1), (0.3f, 1.4f), (1.2f, 1)) },
            { "Lamp", Channel.ScaleZ, Curve.Smooth((0, 1), (0.3f, 1.4f), (1.2f, 1)) },
        };
        var animation = new AnimationPlayer { Clips = [reached] };
        // The player is on the parent of the lamp, where the clip can find the lamp by name.
        var visual = new SceneObject("Visual") { Components = { animation }, Children = { stand, lamp } };
        var (volume, sound, anchor) = (Kit.Volume(1.6f, 2, 1.6f, new(0, 1, 0)), Kit.Sound("world/checkpoint"), Kit.UseAnchor());
        return Kit.Thing("Checkpoint",
            new QBCheckpointObject { VisualObject = visual, TriggerBoxEvents = volume, AudioSource = sound, Animation = animation,
                UseInteractionRotator = anchor },
            Kit.Box(1, 2.5f, 1, new(0, 1.25f, 0)), visual, volume.Object, sound.Object, anchor);
    }

    static ObjectTemplate Goal()
    {
        // Two posts and two beams. The beams leave a gap from y 2.37 to 2.85, which the squares
        // below fill.
        var parts = new List<Part>
        {
            Post(-1.3f), Post(1.3f),
            Form.Box(Paint.Red, 2.9f, 0.14f, 0.2f).At(0, 2.92f),
            Form.Box(Paint.Red, 2.9f, 0.14f, 0.2f).At(0, 2.3f),
        };
        // i / 2 is the column from 0 to 9 and i % 2 the row. Columns 0 and 1 give white, dark and
        // dark, white, which makes the checkered pattern. The columns are centered on x 0, from
        // -1.1 to 1.1.
        for (int i = 0; i < 20; i++)
            parts.Add(Form.Box((i / 2 + i) % 2 == 0 ? Paint.White : Paint.Ink, 0.245f, 0.245f, 0.12f, 0.01f)
                .At((i / 2 - 4.5f) * 0.245f, 2.49f + i % 2 * 0.245f));
        return Kit.Thing("Goal", Kit.Box(3, 3, 0.5f, new(0, 1.5f, 0)), MeshBuilder.Object("Gate", [.. parts]));

        // 3.1 high and centered at 1.55, so the post stands on y 0.
        static Part Post(float x) => Form.Tube(Paint.Wood, 0.13f, 3.1f).At(x, 1.55f);
    }

    static OneShotPooledParticleSystem Sparkle(string texture, Color color)
    {
        // With a rate of 0, the particles come from the single burst of 14 to 18 at the start. The
        // duration equals the longest lifetime, so the last particle has gone when the effect
        // ends.
        var burst = new ParticleSystem
        {
            SharedMaterial = Kit.Glow(texture, color), Rate = 0, Bursts = [new(0, 14, 18)], Duration = 0.9f, Loops = false,
            Lifetime = new(0.5f, 0.9f),
            Speed = new(2, 4.5f), Size = new(0.15f, 0.35f),
            Shape = EmitterShape.Ball, Radius = 0.2f, Drag = 2, Gravity = 4, Turn = new(0, 360), TurnSpeed = new(-200, 200),
            SizeOverLife = Curve.Linear((0, 1), (1, 0)),
        };
        return new SceneObject("") { Components = { burst } }.Add(new OneShotPooledParticleSystem());
    }

    static QBCollectibleObject Star(string name, Color color, Color light, PoolEnums sparkle)
    {
        // The light star is smaller but thicker, 0.4 against 0.34, so it stands out by 0.03 on
        // both faces.
        var model = MeshBuilder.Object("Model",
            Form.Cut(color, 0.34f, Form.Star(5, 0.68f, 0.36f)).Glowing(0.4f),
            Form.Cut(light, 0.4f, Form.Star(5, 0.4f, 0.22f)).Glowing(0.3f));
        var (gray, effects, particles, sound) = (Kit.Ghost(), new CollectibleEffects(),
            new ObjectParticleEmitterScript { Kind = sparkle }, Kit.Sound("world/star"));
        // What belongs to the look of the star is on this object, and volume, sound and controller
        // are beside it.
        var pickup = new SceneObject("Pickup") { Components = { gray, effects, particles }, Children = { model } };
        // The volume has a radius of 0.9 against 0.7 for the collider of the star itself, so
        // players collect it slightly before they touch it.
        var (volume, all) = (Kit.Volume(new SphereCollider { Radius = 0.9f }), new AllWorldObjectTriggerBoxEvents());
        // Both kinds of trigger events have to be on the object with the collider.
        volume.Object.Add(all);
        var enabling = new WorldObjectEnableController { GreyOutObjectScript = gray };
        // The template for the leap is made from this star's model and so has the same shape and
        // colors.
        return Kit.Thing(name, new QBCollectibleObject
        {
            GreyOutObject = gray, PickupMesh = pickup, Particles = particles, AudioSource = sound, EnableController = enabling,
            TriggerBoxEvents = volume,
            AllTriggerBoxEvents = all, Effects = effects, LeapTemplate = Leap(model, sparkle),
        }, new SphereCollider { Radius = 0.7f }, pickup, sound.Object, volume.Object,
        new SceneObject("Enabling") { Components = { enabling } });
    }

    /// <summary>A copy of the star, shown over the head of the player who found it.</summary>
    static SceneObject Leap(SceneObject model, PoolEnums sparkle)
    {
        var light = new Light { Color = "#FFE08A", Range = 8, Intensity = 2.6f };
        // Takes over the finished mesh instead of building it again, but needs an object of its
        // own, since the model already has a parent. The model has to have a mesh at this point.
        return new("StarLeap") { Components = { light, new StarLeap { Light = light, Sparkle = sparkle } },
            Children = { MeshBuilder.Object("Model", model.Get<MeshFilter>()!.Mesh!) } };
    }

    /// <summary>
    /// Centered on the origin with its faces along z. The ring is turned upright first, so that the
    /// scale then thickens it along z: 0.055 * 1.6 = 0.088, which is more than half the disc's 0.14
    /// and so stands out on both faces. Scaling before the turn would stretch it sideways.
    /// </summary>
    internal static Part[] Coin() =>
    [
        Form.Disc(Paint.Gold, 0.5f, 0.14f),
        Form.Ring("#FFD76A", 0.42f, 0.055f).Turn(pitch: 90).Scale(1, 1, 1.6f),
        Form.Cut("#E0952A", 0.2f, new(-0.16f, 0.16f), new(0.16f, 0.16f), new(0.16f, -0.16f), new(-0.16f, -0.16f)),
    ];

    /// <summary>
    /// One large gem with a smaller one leaning outwards on either side, all in the given color.
    /// </summary>
    internal static Part[] Crystal(Color color) =>
    [
        Form.Gem(color, 0.3f, 0.62f),
        Form.Gem(color, 0.17f, 0.36f).Turn(roll: -24).At(0.24f, -0.16f, 0.06f),
        Form.Gem(color, 0.15f, 0.32f).Turn(roll: 26).At(-0.24f, -0.2f, -0.05f),
    ];

    static QBGameCoinObject GameCoin()
    {
        // Volume, sound and anchor are not mounted yet; passing their objects to Kit.Thing does
        // that.
        var (visual, volume, sound, gray, spin, particles, anchor) = Spinning(Coin(), "coin", PoolEnums.CoinSparkle);
        return Kit.Thing("GameCoin", new QBGameCoinObject
        {
            TriggerBoxEvents = volume, AudioSource = sound, PickupItem = gray, Particles = particles, VisualObject = visual,
            RotateLocal = spin, UseInteractionRotator = anchor,
        }, new SphereCollider { Radius = 0.55f }, visual, volume.Object, sound.Object, anchor);
    }

    static QBGamePointObject GamePoint()
    {
        // The anchor is discarded, because this template sets no UseInteractionRotator.
        var (visual, volume, sound, gray, spin, particles, _) = Spinning(Crystal(Pieces.Crystal), "crystal", PoolEnums.CrystalSparkle);
        return Kit.Thing("GamePoint",
            new QBGamePointObject { TriggerBoxEvents = volume, AudioSource = sound, PickupItem = gray, Particles = particles,
            VisualObject = visual, RotateLocal = spin },
            new SphereCollider { Radius = 0.6f }, visual, volume.Object, sound.Object);
    }

    /// <summary>
    /// The common pieces of things that turn until they are collected. Gray, spin and particles are
    /// already mounted on the visual. The caller has to add volume and sound, and the anchor if it
    /// is used.
    /// </summary>
    static (SceneObject Visual, TriggerBoxEvents Volume, AudioSource Sound, GreyOutObjectScript Gray, RotateLocal Spin,
        ObjectParticleEmitterScript Particles,
        SceneObject Anchor) Spinning(
        Part[] model, string sound, PoolEnums sparkle)
    {
        var (gray, spin, particles) = (Kit.Ghost(), new RotateLocal { RotationSpeed = 90 },
            new ObjectParticleEmitterScript { Kind = sparkle });
        return (MeshBuilder.Object("Visual", model).With(gray, spin, particles), Kit.Volume(new SphereCollider { Radius = 0.9f }),
            Kit.Sound($"world/{sound}"), gray, spin,
            particles, Kit.UseAnchor());
    }

    /// <summary>Wood with two metal bands. Its content is visible when it is open. Its bottom is at y 0.</summary>
    static SceneObject Chest(string name, Color wood, Color metal, bool open, params ReadOnlySpan<Part> content)
    {
        // The box is 0.9 high and stands on y 0. The metal parts are slightly larger than the
        // wood, so that they stand out from it.
        ReadOnlySpan<Part> box =
        [
            Form.Box(wood, 1.9f, 0.9f, 1.2f, 0.07f).At(0, 0.45f),
            Form.Box(metal, 0.2f, 0.94f, 1.27f).At(-0.62f, 0.46f),
            Form.Box(metal, 0.2f, 0.94f, 1.27f).At(0.62f, 0.46f),
            Form.Box(metal, 1.96f, 0.12f, 1.26f).At(0, 0.86f),
        ];
        // The lid is half a barrel, hinged at the back.
        var lid = Form.Tube(wood, 0.6f, 1.9f).Turn(roll: 90).Scale(1, 0.8f, 1);
        // The radius of 0.64 against 0.6 for the lid keeps the band visible above the wood.
        var band = Form.Tube(metal, 0.64f, 0.2f).Turn(roll: 90).Scale(1, 0.8f, 1);
        // A closed lid is a whole barrel centered at the rim, y 0.9, with its lower half hidden in
        // the box. When open, a dark panel just above the box's top looks like the inside, and the
        // content lies on it.
        ReadOnlySpan<Part> top = open
            ?
            [
                Lift(lid),
                Lift(band.At(-0.62f, 0)),
                Lift(band.At(0.62f, 0)),
                Form.Box("#4A3224", 1.7f, 0.06f, 1).At(0, 0.91f),
                .. content,
            ]
            :
            [
                lid.At(0, 0.9f),
                band.At(-0.62f, 0.9f),
                band.At(0.62f, 0.9f),
                Form.Box(metal, 0.3f, 0.36f, 0.12f, 0.04f).At(0, 0.84f, -0.64f),
                Form.Disc(Paint.Ink, 0.05f, 0.16f).At(0, 0.84f, -0.64f),
            ];
        return MeshBuilder.Object(name, MeshBuilder.Turned([.. box, .. top]));

        // Turns go around the origin, so the lid is first shifted until its back edge is near
        // there, then tilted by 75 degrees, and only then moved to the back of the box.
        static Part Lift(Part part) => part.At(0, 0.2f, -0.5f).Turn(pitch: -75).At(0, 0.95f, 0.62f);
    }

    static QBGameCoinChestObject CoinChest()
    {
        // The remainders scatter the coins without a random generator, so the heap is the same
        // each time. Coin 1 gets pitch 37 - 20 = 17, roll 53 - 35 = 18 and the position (-0.24,
        // 1.04, -0.06). x stays within 0.65 and z within 0.35 of the center, inside the chest.
        var heap = new List<Part>();
        for (int i = 0; i < 11; i++)
            heap.Add(Form.Tube(i % 3 == 0 ? "#FFD76A" : Paint.Gold, 0.2f, 0.07f)
                .Turn(pitch: i * 37 % 60 - 20, roll: i * 53 % 70 - 35)
                .At(i * 0.41f % 1.3f - 0.65f, 0.98f + i % 3 * 0.06f, i * 0.29f % 0.7f - 0.35f));
        var (closed, opened) = (Chest("Closed", Paint.Wood, Paint.Gold, open: false),
            Chest("Open", Paint.Wood, Paint.Gold, open: true, [.. heap]));
        // Both chests are in the same place, so one has to be hidden. The selector works on the
        // renderers, which is why the renderer is switched off and not the object.
        opened.Get<MeshRenderer>()!.Enabled = false;
        var (models, particles, sound, anchor) = (new GameCoinChestModelSelector { ClosedMesh = closed.Get<MeshRenderer>()!,
            OpenMesh = opened.Get<MeshRenderer>()! }, new ObjectParticleEmitterScript { Kind = PoolEnums.CoinSparkle },
            Kit.Sound("world/chest"), Kit.UseAnchor());
        // The chest stands 1.3 below the origin of its object. The collider, from -1.3 to 0.2, and
        // the volume, from -1.3 to 0.9, are shifted to match, so change these together.
        var (visual, volume) =
            (new SceneObject("Visual") { Components = { models, particles }, Children = { closed, opened } }.At(0, -1.3f),
            Kit.Volume(2.8f, 2.2f, 2.4f, new(0, -0.2f, 0)));
        return Kit.Thing("GameCoinChest", new QBGameCoinChestObject
        {
            Particles = particles, ModelSelector = models, TriggerBoxEvents = volume, AudioSource = sound, VisualObject = visual,
            UseInteractionRotator = anchor,
        }, Kit.Box(2, 1.5f, 1.3f, new(0, -0.55f, 0)), visual, volume.Object, sound.Object, anchor);
    }

    static QBGamePointChestObject GamePointChest()
    {
        // The gems are set low enough to stick partly in the dark panel at y 0.91.
        Part[] crystals =
        [
            Form.Gem("#B06BF2", 0.16f, 0.3f).Turn(roll: 15).At(-0.5f, 1.1f),
            Form.Gem("#C98BFF", 0.2f, 0.38f).At(0, 1.15f, 0.1f),
            Form.Gem("#B06BF2", 0.16f, 0.3f).Turn(roll: -18).At(0.5f, 1.1f, -0.1f),
        ];
        var (closed, opened) = (Chest("Closed", "#5E5AA8", Paint.Steel, open: false),
            Chest("Open", "#5E5AA8", Paint.Steel, open: true, crystals));
        // Here the controller gets the objects and not just renderers, so the open chest starts as
        // an inactive object.
        opened.ActiveSelf = false;
        // The clip refers to the open chest by its name, "Open". It stretches from 0.8 to 1.15 of
        // its height and settles at 1, its normal size.
        var opening = new AnimationPlayer
        {
            Clips = [new("Open", 0.5f) { { "Open", Channel.ScaleY, Curve.Smooth((0, 0.8f), (0.2f, 1.15f), (0.5f, 1)) } }],
        };
        var gray = new GreyOutObjectScript { GrayMaterial = MeshBuilder.Gray };
        var (models, particles, sound, anchor) = (new GamePointChestModelController
        {
            ClosedMesh = closed, OpenMesh = opened, OpeningAnimation = opening, OpeningRenderer = opened.Get<MeshRenderer>()!,
            GreyOutScript = gray,
            FadeStartTime = 1, FadeEndTime = 2,
        }, new ObjectParticleEmitterScript { Kind = PoolEnums.CrystalSparkle }, Kit.Sound("world/chest"), Kit.UseAnchor());
        // Unlike the coin chest, this one stands on its origin, so collider and volume both start
        // at y 0.
        var (visual, volume) =
            (new SceneObject("Visual") { Components = { opening, gray, particles }, Children = { closed, opened } },
            Kit.Volume(2.8f, 2.2f, 2.4f, new(0, 1.1f, 0)));
        var chest = Kit.Thing("GamePointChest", new QBGamePointChestObject
        {
            Particles = particles, ModelController = models, TriggerBoxEvents = volume, AudioSource = sound, VisualObject = visual,
            UseInteractionRotator = anchor,
        }, Kit.Box(2, 1.5f, 1.3f, new(0, 0.75f, 0)), visual, volume.Object, sound.Object, anchor);
        // The controller is not among the components of the visual, so it is mounted on the root
        // here. Without this line it would belong to no object.
        chest.Object.Add(models);
        return chest;
    }

    static CollectTheItemLineObject CollectTheItem()
    {
        // The same line is known to the root component and mounted on a child, which is what draws
        // it.
        var line = Kit.Way("#35B5AC");
        return Kit.Thing("CollectTheItem", new CollectTheItemLineObject { LineRenderer = line }, Kit.Box(1, 1, 1),
            new SceneObject("Line") { Components = { line } }).ForBuilders();
    }

    /// <summary>Only a ring of light. The item that the builder has made is inside.</summary>
    static CollectTheItemObject Collectable()
    {
        // The content starts empty, as a place for the builder's item.
        var (edit, culled, volume) = (Kit.Box(1.4f, 1.4f, 1.4f), new SceneObject("Content"), Kit.Volume(new SphereCollider { Radius = 1 }));
        // The ring is outside the content, so that hiding or blinking the item leaves it alone.
        // The darts are at 0.78 from the center, outside the ring's radius of 0.62, and point
        // inwards.
        var ring = MeshBuilder.Object("Ring",
            Form.Ring(Paint.Teal, 0.62f, 0.05f).Glowing(0.6f),
            Dart(0), Dart(90), Dart(180), Dart(270)).At(0, -0.55f);
        // Rotation and gray apply to ring and item together, the blinking only to the item.
        var (rotator, gray, blinker) = (new RotateLocal { RotationSpeed = 60 }, new GreyOutObjectScript { GrayMaterial = GrayCubes() },
            ItemBlinker(culled));
        var visual = new SceneObject("Visual") { Components = { rotator, gray, blinker }, Children = { ring, culled } };
        return Kit.Thing("Collectable", new CollectTheItemObject
        {
            VisualObject = visual, CullingObject = culled, TriggerBoxEvents = volume, Rotator = rotator, GreyOutObject = gray,
            Blinker = blinker,
        }, edit, visual, volume.Object);

        // Laid flat and moved out before the yaw, which then carries it around the ring.
        static Part Dart(float yaw) => Form.Cut(Paint.White, 0.07f, new(0, 0.1f), new(0.1f, -0.08f), new(-0.1f, -0.08f)).Turn(pitch: 90)
            .At(0, 0.03f, -0.78f).Turn(yaw: yaw);
    }

    /// <summary>Makes items that builders have made of cubes translucent and gray.</summary>
    static Material GrayCubes() => new("UnlitFade") { Color = "#9AA6B866" };

    /// <summary>
    /// Each call makes its own material, so two blinkers don't share one.
    /// </summary>
    static CollectTheItemBlinker ItemBlinker(SceneObject target) =>
        new() { BlinkMaterial = new("UnlitFade") { Color = Color.White.WithAlpha(0.45f) }, Target = target };

    static CollectTheItemDropOffObject DropOff()
    {
        // The volume is 2.6 wide on a pad with a diameter of 3, so a player has to be well on the
        // pad. It reaches from y 0 to 2.4.
        var (edit, volume) = (Kit.Box(3, 0.4f, 3), Kit.Volume(2.6f, 2.4f, 2.6f, new(0, 1.2f, 0)));
        // The upper disc is narrower and ends at 0.23 against 0.2, so the lower one remains
        // visible as a rim. Ring and arrows lie at that height.
        var pad = MeshBuilder.Object("Pad",
            Form.Tube(Paint.Bark, 1.5f, 0.2f).At(0, 0.1f),
            Form.Tube(Paint.Teal, 1.32f, 0.12f).At(0, 0.17f),
            Form.Ring(Paint.White, 1.1f, 0.05f).At(0, 0.23f),
            Arrow(45), Arrow(135), Arrow(225), Arrow(315));
        var culled = new SceneObject("Content") { Children = { pad } };
        // The blinker needs the content as its target, so it can be mounted only after the content
        // has been made. There is no visual around the content here, so both components are on it
        // directly.
        var (gray, blinker) = (new GreyOutObjectScript { GrayMaterial = GrayCubes() }, ItemBlinker(culled));
        culled.Components.Add(gray);
        culled.Components.Add(blinker);
        return Kit.Thing("DropOff",
            new CollectTheItemDropOffObject { TriggerBoxEvents = volume, CullingObject = culled, GreyOutObject = gray, Blinker = blinker },
            edit, culled, volume.Object);

        // Arrows that point to the center.
        static Part Arrow(float yaw) =>
            Form.Cut(Paint.White, 0.08f,
                new(0, 0.3f), new(0.28f, 0), new(0.11f, 0), new(0.11f, -0.26f),
                new(-0.11f, -0.26f), new(-0.11f, 0), new(-0.28f, 0)).Turn(pitch: 90).At(0, 0.23f, -0.55f).Turn(yaw: yaw);
    }

    static ObjectiveArrow Arrow()
    {
        // Rotationally symmetric, so that it looks like an arrow from all sides.
        var arrow = MeshBuilder.Object("Arrow", Form.Turned(Paint.Gold,
            new(0, 0.6f), new(0.2f, 0.6f), new(0.2f, 0), new(0.55f, 0), new(0, -0.7f)).Glowing(0.35f));
        // The bobbing starts and ends at 0 and can repeat without a jump. When the arrow appears,
        // it grows to 1.15 and then settles at 1. The offset holds it 4 above its target, with the
        // tip down.
        return arrow.Add(new ObjectiveArrow
        {
            AnimationSpeed = 1, ArrowOffset = new(0, 4, 0), BobbleCurve = Curve.Smooth((0, 0), (0.5f, 0.5f), (1, 0)),
            AnimationSpawnCurve = Curve.Smooth((0, 0), (0.7f, 1.15f), (1, 1)),
        });
    }
}
