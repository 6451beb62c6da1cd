using Pavuro.Client.Items;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// The model, sounds and effects of an item that players hold. Each item has its own class that derives from this one. All derived classes
/// are found automatically.
/// </summary>
abstract class ItemTemplate
{
    /// <summary>Distance from the right shoulder to the item in the hand.</summary>
    protected const float Arm = 0.5f;

    /// <summary>Scale for items that would cover too much in the first-person view.</summary>
    protected const float Bulky = 0.6f;

    /// <summary>
    /// Position of the right shoulder, relative to the point of the torso where items are attached. Aiming up and down rotates them around
    /// it.
    /// </summary>
    protected static readonly Vector3 shoulder = new(0.36f, 0.24f, 0);

    readonly List<Pool> pools = [];

    protected abstract Gear Gear { get; }

    internal static void FillAll(TemplatePool pool)
    {
        foreach (var type in typeof(ItemTemplate).Assembly.GetTypes())
            if (type.IsSubclassOf(typeof(ItemTemplate)) && !type.IsAbstract)
                ((ItemTemplate)Activator.CreateInstance(type)!).Fill(pool);
    }

    /// <summary>The item as a pickup: its model rotates over a plate. The position is one unit above the ground.</summary>
    /// <param name="color">Of the plate.</param>
    internal static QBPickupItemBaseObject Lying(AvatarItemType item, Color color, Mesh mesh)
    {
        var thing = MeshBuilder.Object("Thing", mesh);
        float scale = 1.45f / mesh.Bounds.Size.Length();
        (thing.Transform.LocalPosition, thing.Transform.LocalScale) = (-mesh.Bounds.Center * scale, new(scale));
        var model = new SceneObject("Model") { Children = { thing } };
        var plate = MeshBuilder.Object("Cube",
            Form.Tube(Paint.Slate, 0.62f, 0.12f, 0.56f).At(0, -0.94f),
            Form.Ring(color, 0.45f, 0.05f).At(0, -0.88f).Glowing(0.4f));
        var (volume, sound, gray, anchor) = (Kit.Volume(1.6f, 2, 1.6f), Kit.Sound("player/pickup"), Kit.Ghost(model), Kit.UseAnchor());
        var pickup = Kit.Thing(item.ToString(),
            new QBPickupItemBaseObject { Item = item, TriggerBoxEvents = volume, AudioSource = sound, PickupItem = gray,
            UseInteractionRotator = anchor }, Kit.Box(1.4f, 2, 1.4f), model, plate, volume.Object, sound.Object, anchor);
        pickup.Object.Add(gray);
        return pickup;
    }

    /// <summary>The item in an avatar's hand.</summary>
    protected abstract PickupItem Hold();

    protected virtual QBPickupItemBaseObject Lie(AvatarItemType item) => Lying(item, Paint.Orange, Gear.Mesh);

    protected virtual void Fill(TemplatePool pool)
    {
        var item = Hold();
        pool.Add(item);
        if (!ItemKinds.Of(item.Type).ComesByItself)
            pool.Add(Lie(item.Type));
        // Pools that only show templates have no copies ready.
        pool.EnumPoolManager.OrNull()?.Pools.AddRange(pools);
    }

    /// <summary>Pools a template, with the given number of copies ready from the start.</summary>
    protected Pool Keep(int size, Component template)
    {
        var pool = new Pool { PoolSize = size, Template = template };
        pools.Add(pool);
        return pool;
    }

    protected static Part Grip(Color color, float z = 0) => Form.Box(color, 0.11f, 0.26f, 0.14f, 0.035f).Turn(pitch: 14).At(0, -0.06f, z);

    /// <summary>A tube that points forward.</summary>
    protected static Part Barrel(Color color, float radius, float length, float front = -1) =>
        Form.Tube(color, radius, length, front).Turn(pitch: 90);

    /// <param name="sound">Of a shot.</param>
    /// <param name="flash">Color of the muzzle flash.</param>
    /// <param name="kick">Degrees by which a shot throws the muzzle up.</param>
    /// <param name="back">Recoil in meters.</param>
    /// <param name="seconds">Time until the gun is steady again.</param>
    /// <param name="pitch">Of the sound.</param>
    protected T Gun<T>(T item, string sound, Color flash, float kick, float back, float seconds, float pitch = 1)
        where T : PickupItemWithDelay
    {
        Held(item);
        var voice = Kit.Sound(sound, reach: 80);
        // Fights are audible from far away.
        (item.FireSound, voice.Pitch, voice.MinDistance, voice.Volume) = (voice, pitch, 10, 0.7f);
        if (flash.A > 0)
        {
            // Attached to the gun, so that it stays at the muzzle during the recoil.
            item.MuzzleFlash = Flash(flash);
            item.MuzzleFlash.Transform.LocalPosition = Gear.Muzzle;
            item.Grips[0].Object.Children.Add(item.MuzzleFlash.Object);
        }
        item.Object.Children.Add(voice.Object);
        item.Recoil = item.Center!.Object.Add(Kick("Model", kick, back, seconds));
        return item;
    }

    /// <summary>Adds the model, and the points for holding, aiming, holstering and looking along the item.</summary>
    protected T Held<T>(T item) where T : PickupItem
    {
        var (muzzle, holster, view) = (new SceneObject("MuzzlePoint"), new SceneObject("HolsterTransformOffset"),
            new SceneObject("FirstPersonTransform"));
        muzzle.Transform.LocalPosition = Gear.Muzzle + new Vector3(0, 0, Arm);
        (holster.Transform.LocalPosition, holster.Transform.LocalAngles) = (shoulder + new Vector3(0, 0.1f, Arm + 0.1f), new(60, 90, 0));
        (view.Transform.LocalPosition, view.Transform.LocalScale) =
            (Gear.PlaceInView - (shoulder + new Vector3(0, 0, Arm)) * Gear.ScaleInView, new(Gear.ScaleInView));
        var model = MeshBuilder.Object("Model", Gear.Mesh).At(0, 0, Arm);
        var center = new SceneObject("Center") { Transform = { LocalPosition = shoulder }, Children = { model, muzzle } };
        _ = new SceneObject(item.Type.ToString()) { Components = { item }, Children = { center, holster, view } };
        (item.Center, item.MuzzlePoint, item.HolsterTransformOffset, item.FirstPersonTransform, item.Grips) =
            (center.Transform, muzzle.Transform, holster.Transform, view.Transform, [model.Transform]);
        return item;
    }

    /// <summary>Scales the effects with the avatar that holds the item.</summary>
    protected static T Scaled<T>(T item) where T : PickupItem
    {
        foreach (var effect in item.Object.GetAllBelow<ParticleSystem>(includeInactive: true))
            effect.Object!.Add(new PickupParticleScaler { ItemAttachedTo = item, ParticleSysToScale = effect });
        return item;
    }

    protected static AnimationPlayer Kick(string model, float degrees, float back, float seconds) => new()
    {
        Clips =
        [
            new("Recoil", seconds)
            {
                { model, Channel.Pitch, Curve.Smooth((0, 0), (seconds * 0.15f, -degrees), (seconds, 0)) },
                { model, Channel.Z, Curve.Smooth((0, 0), (seconds * 0.12f, -back), (seconds * 0.8f, 0)) },
            },
        ],
    };

    protected static ParticleSystem Flash(Color color)
    {
        var flash = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("muzzle-flash", Color.White), StartColor = color, Rate = 0, Bursts = [new(0, 2)], Duration = 0.05f,
            Loops = false, PlaysOnStart = false, IsLocal = true,
            Lifetime = 0.06f, Speed = 0, Size = new(0.35f, 0.6f), Turn = new(0, 360),
        };
        _ = new SceneObject("Flash") { Components = { flash } };
        return flash;
    }

    /// <summary>Loops until it is stopped.</summary>
    protected static AudioSource Humming(string sound)
    {
        var humming = Kit.Sound(sound);
        // Audible far enough to warn targets.
        (humming.Loop, humming.MinDistance) = (true, 5);
        return humming;
    }

    /// <summary>Small lights that gather around a point.</summary>
    protected static ParticleSystem Gather(Color color)
    {
        var lights = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("twinkle", Color.White), StartColor = color, PlaysOnStart = false, Rate = 30,
            Lifetime = new(0.2f, 0.45f), Shape = EmitterShape.Ball, Radius = 0.12f, Speed = new(0.2f, 0.8f),
            Size = new(0.05f, 0.14f), AlphaOverLife = Curve.Smooth((0, 0), (0.3f, 1), (1, 0)),
        };
        _ = new SceneObject("Lights") { Components = { lights } };
        return lights;
    }
}
