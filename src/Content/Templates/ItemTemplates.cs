/*
 * Fills a TemplatePool with two kinds of templates made from the same Gear: pickups that lie in
 * the world, and items held in the hand. FillPickups goes through Pickup, which scales each model
 * to one size and sets it over a plate. FillHeld goes through Held, which lays out the named
 * points of an item, and for some weapons through Gun, which adds sound, flash and recoil. Gun
 * relies on Held having filled the item's Center and MuzzlePoint, and Revolvers relies on Gun in
 * the same way.
 */
using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>Weapons and other things to pick up, and what of them is seen in the hand.</summary>
static class ItemTemplates
{
    /// <summary>From the right shoulder to what the hand holds.</summary>
    const float Arm = 0.5f;

    /// <summary>Things right before the eyes look larger than they are.</summary>
    const float ScaleInView = 0.75f;

    /// <summary>Of the right arm, as seen from where items hang on the trunk. About it they are aimed up and down.</summary>
    static readonly Vector3 shoulder = new(0.36f, 0.24f, 0);

    /// <summary>
    /// Weapons share the orange ring that Weapon sets; the other pickups choose their own colour
    /// and join their parts here, having no Gear.
    /// </summary>
    internal static void FillPickups(TemplatePool pool)
    {
        pool.AvatarCenterGunTemplate = Weapon(Arsenal.Blaster);
        pool.AvatarImpulseGunTemplate = Weapon(Arsenal.ImpulseGun);
        pool.AvatarBazookaTemplate = Weapon(Arsenal.Bazooka);
        pool.AvatarRailGunTemplate = Weapon(Arsenal.RailGun);
        pool.AvatarShotgunTemplate = Weapon(Arsenal.Shotgun);
        pool.AvatarSwordTemplate = Weapon(Arsenal.Sword);
        pool.AvatarFlamethrowerTemplate = Weapon(Arsenal.Flamethrower);
        pool.AvatarCubeGunTemplate = Weapon(Arsenal.CubeGun);
        pool.AvatarSixShooterTemplate = Weapon(Arsenal.SixShooter);
        pool.AvatarDoubleSixShooterTemplate = Weapon(Arsenal.SixShooters);
        pool.AvatarThrowingStarTemplate = Weapon(Arsenal.ThrowingStar);
        pool.AvatarMultiThrowingStarTemplate = Weapon(Arsenal.ThrowingStars);
        pool.AvatarMouseGunTemplate = Weapon(Arsenal.MouseGun);
        pool.AvatarGrowthGunTemplate = Weapon(Arsenal.GrowthGun);
        pool.AvatarHealRayTemplate = Weapon(Arsenal.HealRay);
        pool.AvatarHealthTemplate = Pickup("Health", Paint.Red, Toy.Join(Arsenal.FirstAid()));
        pool.AvatarMutantTemplate = Pickup("Mutant", Paint.Green, Toy.Join(Arsenal.Potion()));
        pool.AvatarNinjaRunTemplate = Pickup("NinjaRun", Paint.Purple, Toy.Join(Arsenal.Ninja()));
        pool.AvatarMousePackTemplate = Pickup("MousePack", Paint.Yellow, Toy.Join(Arsenal.Cheese()));
        pool.AvatarGrowthPackTemplate = Pickup("GrowthPack", Paint.Green, Toy.Join(Arsenal.Mushroom()));
    }

    /// <summary>
    /// Items from Gun carry a component with ammunition and effects. Those from Held with only a
    /// Gear consist of the model and its mount points.
    /// </summary>
    internal static void FillHeld(TemplatePool pool)
    {
        pool.AvatarItemCenterGun = Gun(Arsenal.Blaster, new PickupItemCenterGun { MaxAmmo = 80, BulletSpeed = 70 },
            "items/shot-light", "#7CE0FF", kick: 3, back: 0.035f, seconds: 0.1f);
        pool.AvatarItemImpulseGun = Held(Arsenal.ImpulseGun);
        pool.AvatarItemBazooka = Gun(Arsenal.Bazooka, new PickupItemBazooka { MaxAmmo = 10, BlastSound = Assets.Sound("world/explosion") },
            "items/rocket", "#FFB060", kick: 6, back: 0.3f, seconds: 0.7f);
        pool.AvatarItemRailGun = Held(Arsenal.RailGun);
        pool.AvatarItemShotgun = Gun(Arsenal.Shotgun, new PickupItemShotgun { MaxAmmo = 24, BulletSpeed = 100 },
            "items/shot-heavy", "#FFC890", kick: 16, back: 0.22f, seconds: 0.5f);
        pool.AvatarItemSword = Held(Arsenal.Sword);
        pool.AvatarItemFlamethrower = Held(Arsenal.Flamethrower);
        pool.AvatarItemCubeGun = Held(Arsenal.CubeGun);
        pool.AvatarItemSixShooter = Gun(Arsenal.SixShooter, new PickupItemSixShooter { MaxAmmo = 24, RecoilImpulse = 160 },
            "items/shot", "#FFD890", kick: 34, back: 0.08f, seconds: 0.35f);
        // Needs its own method because Gun equips one hand only.
        pool.AvatarItemDoubleSixShooter = Revolvers();
        pool.AvatarItemThrowingStar = Held(Arsenal.ThrowingStar);
        pool.AvatarItemMultiThrowingStar = Held(Arsenal.ThrowingStars);
        pool.AvatarItemMouseGun = Held(Arsenal.MouseGun);
        pool.AvatarItemGrowthGun = Held(Arsenal.GrowthGun);
        pool.AvatarItemHealRay = Held(Arsenal.HealRay);
        pool.AvatarItemSlapGun = Held(Arsenal.SlapGun);
        pool.AvatarItemLaserPointer = BuilderTemplates.Pointer();
        // These show nothing of their own: a bare hand, and whatever model is carried.
        pool.AvatarItemHand = Held(new("Hand", new Mesh(), new(0, 0, 0.3f)));
        pool.AvatarItemHand.Add(new PickupItemHand());
        // The attach point is a child of the item itself, not of Center, so turning Center leaves
        // it in place.
        pool.AvatarItemCollectTheItem = Held(new("CollectTheItem", new Mesh(), new(0, 0, 0.3f))).Holding(new SceneObject("CubeModelAttachPoint").At(0, 0.1f, 0.5f));
    }

    static QBPickupItemBaseObject Weapon(Gear gear) => Pickup(gear.Name, Paint.Orange, gear.Mesh);

    /// <summary>The thing turns over a plate; its place is a unit above the ground.</summary>
    static QBPickupItemBaseObject Pickup(string name, Color color, Mesh mesh)
    {
        var thing = Toy.Object("Thing", mesh);
        // Brings the mesh's diagonal to 1.45: one of 2.9 is halved. The centre is scaled too,
        // because the position applies after the scale, and so the middle of the mesh lands on the
        // origin. The mesh needs some extent, as an empty one would divide by zero.
        float scale = 1.45f / mesh.Bounds.Size.Length();
        (thing.Transform.LocalPosition, thing.Transform.LocalScale) = (-mesh.Bounds.Center * scale, new(scale));
        // The wrapper keeps the offset and scale of the thing to itself, so turning the model
        // turns it about its middle.
        var model = new SceneObject("Model") { Children = { thing } };
        // Centred at -0.94 with a thickness of 0.12, the plate reaches down to -1, which is the
        // ground.
        var plate = Toy.Object("Cube", Form.Tube(Paint.Slate, 0.62f, 0.12f, 0.56f).At(0, -0.94f), Form.Ring(color, 0.45f, 0.05f).At(0, -0.88f).Glowing(0.4f));
        var (volume, sound, grey, anchor) = (Kit.Volume(1.6f, 2, 1.6f), Kit.Sound("player/pickup"),
            new GreyOutObjectScript { PickupObject = model, GreyMaterial = Toy.Grey }, Kit.UseAnchor());
        var pickup = Kit.Thing(name, new QBPickupItemBaseObject { TriggerBoxEvents = volume, AudioSource = sound, PickupItem = grey,
            UseInteractionRotator = anchor }, Kit.Box(1.4f, 2, 1.4f), model, plate, volume.Object, sound.Object, anchor);
        pickup.Object.Add(grey);
        return pickup;
    }

    /// <summary>One in each hand.</summary>
    static SceneObject Revolvers()
    {
        var item = new PickupItemDoubleSixShooter { MaxAmmo = 36, RecoilImpulse = 120 };
        // Has to run first: it fills Center, MuzzlePoint and the right hand's effects, which the
        // lines below read.
        var held = Gun(Arsenal.SixShooter, item, "items/shot", "#FFD890", kick: 34, back: 0.08f, seconds: 0.35f);
        // Gun named the object after the single revolver.
        held.Name = Arsenal.SixShooters.Name;
        // Center sits at the right shoulder, x = 0.36, so -0.72 within it leads to the left one at
        // -0.36.
        var (center, left) = (item.Center!.Object, -2 * shoulder.X);
        item.MuzzleFlash2 = Flash("#FFD890");
        // A copy of the first muzzle's place, moved to the left hand, with the second flash as its
        // child.
        item.MuzzlePoint2 = new SceneObject("MuzzlePoint2") { Transform = { LocalPosition = item.MuzzlePoint!.LocalPosition + new Vector3(left, 0, 0) }, Children = { item.MuzzleFlash2.Object } }.Transform;
        center.Holding(Toy.Object("Model2", Arsenal.SixShooter.Mesh).At(left, 0, Arm), item.MuzzlePoint2.Object);
        // A second player on the same object that moves only "Model2", so each hand can recoil
        // alone. The name must match the child's.
        item.Recoil2 = center.Add(Kick("Model2", 34, 0.08f, 0.35f));
        return held;
    }

    /// <param name="sound">Of a shot.</param>
    /// <param name="flash">The colour at its muzzle then.</param>
    /// <param name="kick">Degrees by which a shot throws it up.</param>
    /// <param name="back">Metres by which it goes back.</param>
    /// <param name="seconds">Until it is steady again.</param>
    static SceneObject Gun(Gear gear, PickupItemWithDelay item, string sound, Color flash, float kick, float back, float seconds)
    {
        // Held sets MuzzlePoint and Center on the item, so it must come before the lines that use
        // them.
        var held = Held(gear, item);
        var (muzzle, voice) = (item.MuzzlePoint!.Object, Kit.Sound(sound));
        item.FireSound = voice;
        item.MuzzleFlash = Flash(flash);
        // The muzzle belongs to Center, so the flash follows the aim.
        muzzle.Children.Add(item.MuzzleFlash.Object);
        held.Children.Add(voice.Object);
        // The clip moves "Model" alone. The muzzle point is its sibling and stays put during
        // recoil.
        item.Recoil = item.Center!.Object.Add(Kick("Model", kick, back, seconds));
        return held;
    }

    /// <summary>
    /// The model jerks up and back early, then settles, with the backward push ending sooner. For
    /// the bazooka's 0.7 seconds, it is 0.3 back at 0.084 and 6 degrees up at 0.105; it is forward
    /// again at 0.56 and level at 0.7.
    /// </summary>
    static AnimationPlayer Kick(string model, float degrees, float back, float seconds) => new()
    {
        Clips =
        [
            new("Recoil", seconds)
            {
                { model, Channel.Pitch, Curve.Smooth((0, 0), (seconds * 0.15f, -degrees), (seconds, 0)) }, { model, Channel.Z, Curve.Smooth((0, 0), (seconds * 0.12f, -back), (seconds * 0.8f, 0)) },
            },
        ],
    };

    static ParticleSystem Flash(Color color)
    {
        // With a rate of 0, no looping and no play on start, particles come only from the burst,
        // once something plays the system.
        var flash = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("muzzle-flash", Color.White), StartColor = color, Rate = 0, Bursts = [new(0, 2)], Duration = 0.05f, Loops = false, PlaysOnStart = false, IsLocal = true,
            Lifetime = 0.06f, Speed = 0, Size = new(0.35f, 0.6f), Turn = new(0, 360),
        };
        // Looks unused, but gives the system the object that callers reach through flash.Object to
        // place it at a muzzle.
        _ = new SceneObject("Flash") { Components = { flash } };
        return flash;
    }

    static SceneObject Held(Gear gear, PickupItem item)
    {
        // These names must match those in the other Held; a renamed child makes Find return null
        // and this line throw.
        var held = Held(gear);
        (item.Center, item.MuzzlePoint) = (held.Find("Center")!.Transform, held.Find("MuzzlePoint")!.Transform);
        (item.HolsterTransformOffset, item.FirstPersonTransform) = (held.Find("HolsterTransformOffset")!.Transform, held.Find("FirstPersonTransform")!.Transform);
        held.Add(item);
        return held;
    }

    /// <summary>
    /// FirstPersonTransform is chosen so that the grip ends at (0.3, -0.32, 0.62) after scaling.
    /// The grip lies at (0.36, 0.24, 0.5), times 0.75 that is (0.27, 0.18, 0.375), and subtracting
    /// it gives the position (0.03, -0.5, 0.245).
    /// </summary>
    static SceneObject Held(Gear gear) => new(gear.Name)
    {
        Children =
        {
            new SceneObject("Center")
            {
                // Model and muzzle are both pushed forward by Arm, so turning Center swings them
                // about the shoulder as an outstretched arm would. A muzzle at z = 0.3 sits at 0.8
                // here.
                Transform = { LocalPosition = shoulder },
                Children = { Toy.Object("Model", gear.Mesh).At(0, 0, Arm), new SceneObject("MuzzlePoint") { Transform = { LocalPosition = gear.Muzzle + new Vector3(0, 0, Arm) } } },
            },
            new SceneObject("HolsterTransformOffset") { Transform = { LocalPosition = shoulder + new Vector3(0, 0.1f, Arm + 0.1f), LocalAngles = new(60, 90, 0) } },
            new SceneObject("FirstPersonTransform") { Transform = { LocalPosition = new Vector3(0.3f, -0.32f, 0.62f) - (shoulder + new Vector3(0, 0, Arm)) * ScaleInView, LocalScale = new(ScaleInView) } },
        },
    };
}
