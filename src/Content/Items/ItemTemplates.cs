using Pavuro.Client.Avatar;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Weapons and other things to pick up, and what of them is seen in the hand.</summary>
static class ItemTemplates
{
    /// <summary>From the right shoulder to what the hand holds.</summary>
    const float Arm = 0.5f;

    /// <summary>Of the right arm, as seen from where items hang on the trunk. About it they are aimed up and down.</summary>
    static readonly Vector3 shoulder = new(0.36f, 0.24f, 0);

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
        pool.AvatarCubeGunTemplate.PickupItem.PickupObject!.Find("Thing")!.Children.Add(LoadedCube());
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

    internal static void FillHeld(TemplatePool pool)
    {
        pool.GroundImpacts = new Dictionary<MaterialSound, GroundImpact>
        {
            [MaterialSound.None] = new("#FFE0A0", Assets.Sound("items/hit")), [MaterialSound.Soft] = new("#B8D880", Assets.Sound("steps/soft-1")),
            [MaterialSound.Hard] = new("#FFD080", Assets.Sound("steps/hard-1")), [MaterialSound.Wet] = new("#9CD8FF", Assets.Sound("steps/wet-1")),
            [MaterialSound.Parkeur] = new("#FFFFFF", Assets.Sound("steps/metal-1")), [MaterialSound.Bouncy] = new("#FF9AD0", Assets.Sound("steps/bouncy-1")),
            [MaterialSound.WhatEver] = new("#F0A860", Assets.Sound("steps/wood-1")),
        };
        pool.AvatarItemCenterGun = Gun(Arsenal.Blaster, new PickupItemCenterGun { MaxAmmo = 80, BulletSpeed = 70 },
            "items/shot-light", "#7CE0FF", kick: 3, back: 0.035f, seconds: 0.1f);
        pool.AvatarItemImpulseGun = ImpulseGun();
        pool.AvatarItemBazooka = Gun(Arsenal.Bazooka, new PickupItemBazooka { MaxAmmo = 10 },
            "items/rocket", "#FFB060", kick: 6, back: 0.3f, seconds: 0.7f);
        pool.AvatarItemRailGun = RailGun();
        pool.AvatarItemShotgun = Gun(Arsenal.Shotgun, new PickupItemShotgun { MaxAmmo = 24, BulletSpeed = 100 },
            "items/shot-heavy", "#FFC890", kick: 16, back: 0.22f, seconds: 0.5f);
        pool.AvatarItemSword = Sword();
        pool.AvatarItemFlamethrower = Flamethrower();
        pool.AvatarItemCubeGun = CubeGun(new PickupItemCubeGun());
        pool.AvatarItemSixShooter = Gun(Arsenal.SixShooter, new PickupItemSixShooter { MaxAmmo = 24, RecoilImpulse = 160 },
            "items/shot", "#FFD890", kick: 34, back: 0.08f, seconds: 0.35f);
        pool.AvatarItemDoubleSixShooter = Revolvers();
        pool.AvatarItemThrowingStar = Stars(Arsenal.ThrowingStar, new PickupItemThrowingStar { MaxAmmo = 30 }, kick: -50, back: -0.3f, seconds: 0.3f);
        pool.AvatarItemMultiThrowingStar = Stars(Arsenal.ThrowingStars, new PickupItemMultiThrowingStar { MaxAmmo = 150 }, kick: -30, back: -0.2f, seconds: 0.09f);
        pool.AvatarItemMouseGun = Gun(Arsenal.MouseGun, new PickupItemMouseGun { MaxAmmo = 5, HitColor = "#FF9AD0" }, "items/ray-shot", "#FFB0E0", kick: 8, back: 0.1f, seconds: 0.5f, pitch: 1.7f);
        pool.AvatarItemGrowthGun = Gun(Arsenal.GrowthGun, new PickupItemGrowthGun { MaxAmmo = 5, HitColor = "#7CF06A" }, "items/ray-shot", "#B0FF9A", kick: 12, back: 0.12f, seconds: 0.6f, pitch: 0.6f);
        pool.AvatarItemHealRay = HealRay();
        pool.AvatarItemSlapGun = Gun(Arsenal.SlapGun, new PickupItemSlapGun { SlapSounds = [Assets.Sound("items/slap-1"), Assets.Sound("items/slap-2")] }, "items/slap-1", Color.Clear,
            kick: -10, back: -0.5f, seconds: 0.35f);
        pool.AvatarItemLaserPointer = BuilderTemplates.Pointer();
        // These show nothing of their own: a bare hand, and whatever model is carried.
        pool.AvatarItemHand = Held(new("Hand", new Mesh(), new(0, 0, 0.3f)));
        pool.AvatarItemHand.Add(new PickupItemHand());
        var carried = new SceneObject("CubeModelAttachPoint").At(0, 0.1f, 0.5f);
        foreach (var held in (SceneObject[])[pool.AvatarItemFlamethrower, pool.AvatarItemHealRay, pool.AvatarItemImpulseGun, pool.AvatarItemRailGun, pool.AvatarItemCubeGun])
            foreach (var effect in held.GetAllBelow<ParticleSystem>(includeInactive: true))
                effect.Object!.Add(new PickupParticleScaler { ItemAttachedTo = held.Get<PickupItem>()!, ParticleSysToScale = effect });
        pool.AvatarItemCollectTheItem = Held(new("CollectTheItem", new Mesh(), new(0, 0, 0.3f)), new PickupItemCollectTheItem { CubeModelAttachPoint = carried }).Holding(carried);
    }

    static QBPickupItemBaseObject Weapon(Gear gear) => Pickup(gear.Name, Paint.Orange, gear.Mesh);

    /// <summary>The thing turns over a plate; its place is a unit above the ground.</summary>
    static QBPickupItemBaseObject Pickup(string name, Color color, Mesh mesh)
    {
        var thing = Toy.Object("Thing", mesh);
        float scale = 1.45f / mesh.Bounds.Size.Length();
        (thing.Transform.LocalPosition, thing.Transform.LocalScale) = (-mesh.Bounds.Center * scale, new(scale));
        var model = new SceneObject("Model") { Children = { thing } };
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
        var held = Gun(Arsenal.SixShooter, item, "items/shot", "#FFD890", kick: 34, back: 0.08f, seconds: 0.35f, pitch: 1.25f);
        held.Name = Arsenal.SixShooters.Name;
        var (center, left) = (item.Center!.Object, -2 * shoulder.X);
        item.MuzzleFlash2 = Flash("#FFD890");
        item.MuzzlePoint2 = new SceneObject("MuzzlePoint2") { Transform = { LocalPosition = item.MuzzlePoint!.LocalPosition + new Vector3(left, 0, 0) }, Children = { item.MuzzleFlash2.Object } }.Transform;
        center.Holding(Toy.Object("Model2", Arsenal.SixShooter.Mesh).At(left, 0, Arm), item.MuzzlePoint2.Object);
        item.Recoil2 = center.Add(Kick("Model2", 34, 0.08f, 0.35f));
        return held;
    }

    static SceneObject RailGun()
    {
        var item = new PickupItemRailGun { MaxAmmo = 15, ChargeCurve = Curve.Smooth((0, 0), (2, 1)), HitColor = "#7CE0FF", ChargeSound = Humming("items/charging") };
        var held = Gun(Arsenal.RailGun, item, "items/ray-shot", "#9CE8FF", kick: 12, back: 0.25f, seconds: 0.8f);
        item.ChargeParticles = Gather("#7CE0FF");
        item.MuzzlePoint!.Object.Children.Add(item.ChargeParticles.Object);
        held.Children.Add(item.ChargeSound.Object);
        return held;
    }

    static SceneObject ImpulseGun()
    {
        var charge = new SceneObject("Charge")
        {
            Components = { new MeshFilter { Mesh = Shapes.Sphere(20, 12) }, new MeshRenderer { SharedMaterial = EffectTemplates.Force(rim: 2), Shadows = ShadowMode.Off } },
        };
        var size = new SceneObject("ChargeSize") { Children = { charge } };
        charge.Transform.LocalScale = new(0.45f);
        size.SetActive(false);
        // Held long enough it dents the ground.
        var item = new PickupItemImpulseGun
        {
            ChargeCurve = Curve.Smooth((0, 0.12f), (1.2f, 0.85f), (2.5f, 1.08f)), ChargeObject = size.Transform, ChargeSound = Humming("items/charging"), ReleaseSound = Kit.Sound("items/impulse", reach: 50),
        };
        var held = Held(Arsenal.ImpulseGun, item);
        item.Model = held.Find("Model")!.Transform;
        item.MuzzlePoint!.Object.Children.Add(size);
        return held.Holding(item.ChargeSound.Object, item.ReleaseSound.Object);
    }

    /// <param name="item">Or a model gun.</param>
    internal static SceneObject CubeGun(PickupItemCubeGun item)
    {
        var (cube, charge, lines) = (LoadedCube(), Gather("#FF6A4A"), new Mesh());
        SharedCubeFunctions.AddCubeMeshCubeLines(lines, CubeBase.IdentityCorners, 0.03f);
        var marker = new CellMarker();
        _ = new SceneObject("CellMarker") { Components = { marker, new MeshFilter { Mesh = lines }, new MeshRenderer { SharedMaterial = new("UnlitFade"), Shadows = ShadowMode.Off, Enabled = false } } };
        (charge.PlaysOnStart, charge.Radius) = (true, 0.25f);
        charge.Object.SetActive(false);
        (item.MaxAmmo, item.NextCube, item.ChargeObject, item.Marker) = (10, cube.Get<CubeBullet>()!, charge.Object, marker);
        (item.DigSound, item.LandingSound) = (Kit.Sound("items/cube-gun-release"), Assets.Sound("build/cube-landed"));
        var held = Gun(Arsenal.CubeGun, item, "items/cube-gun", Color.Clear, kick: 8, back: 0.12f, seconds: 0.3f);
        held.Find("Model")!.Children.Add(cube);
        item.MuzzlePoint!.Object.Children.Add(charge.Object);
        return held.Holding(item.DigSound.Object, marker.Object);
    }

    /// <summary>The cube between the claws of a cube gun.</summary>
    static SceneObject LoadedCube() => new("LoadedCube")
    {
        Transform = { LocalPosition = new(0, 0.16f, 0.58f), LocalScale = new(0.2f) },
        Components = { new CubeBullet(), new MeshFilter(), new MeshRenderer() },
    };

    /// <summary>Right before the eyes they would be as large as a door.</summary>
    static SceneObject Stars(Gear gear, StarThrower item, float kick, float back, float seconds)
    {
        var held = Gun(gear, item, "items/throw", Color.Clear, kick, back, seconds);
        held.Find("Model")!.Transform.LocalScale = new(0.5f);
        return held;
    }

    static SceneObject Sword()
    {
        var item = new PickupItemSword
        {
            Trail = new() { SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/trail"), Color = "#E8F4FF" }, Lifetime = 0.32f, StartWidth = 1.1f, EndWidth = 0.8f, Spacing = 0.05f, Edge = Vector3.UnitY, Emits = false },
            HitSound = Kit.Sound("items/sword-hit"),
        };
        var held = Gun(Arsenal.Sword, item, "items/sword", Color.Clear, kick: 0, back: 0, seconds: 0.4f);
        // From over the shoulder down to the other side.
        item.Recoil!.Clips =
        [
            new("Swing", 0.45f)
            {
                { "Model", Channel.Pitch, Curve.Smooth((0, 0), (0.07f, -50), (0.22f, 75), (0.45f, 0)) }, { "Model", Channel.Yaw, Curve.Smooth((0, 0), (0.07f, 35), (0.22f, -60), (0.45f, 0)) },
                { "Model", Channel.Z, Curve.Smooth((0, 0), (0.2f, 0.25f), (0.45f, 0)) },
            },
        ];
        // Its owner is seen from behind: the blade leans out beside him.
        (held.Find("Model")!.Transform.LocalPosition, held.Find("Model")!.Transform.LocalAngles) = (new(0.12f, 0, Arm), new(0, 0, -40));
        held.Find("Model")!.Children.Add(new SceneObject("Blade") { Transform = { LocalPosition = new(0, 0.55f, 0.43f), LocalAngles = new(38, 0, 0) }, Components = { item.Trail } });
        return held.Holding(item.HitSound.Object);
    }

    static SceneObject Flamethrower()
    {
        var (flames, core) = (Flame("#FFC76E", rate: 90, size: 1.5f), Flame("#FFF0B0", rate: 40, size: 0.5f));
        core.Lifetime = new(0.15f, 0.3f);
        var item = new PickupItemFlamethrower { LeastTime = 0.5f, Flames = [flames, core], Sound = Humming("items/flamethrower") };
        var held = Held(Arsenal.Flamethrower, item);
        item.MuzzlePoint!.Object.Holding(flames.Object, core.Object);
        return held.Holding(item.Sound.Object);
    }

    /// <summary>Small at the muzzle, wide and red where it ends.</summary>
    static ParticleSystem Flame(Color color, float rate, float size)
    {
        var flame = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/flame-white") }, StartColor = color, EndTint = "#FF3A08", PlaysOnStart = false, Rate = rate, Lifetime = new(0.5f, 0.75f), Speed = new(16, 20),
            Size = new(size * 0.7f, size), Drag = 0.6f, Gravity = -2, Angle = 4, Turn = new(0, 360), TurnSpeed = new(-90, 90), SizeOverLife = Curve.Linear((0, 0.12f), (1, 1.2f)),
            AlphaOverLife = Curve.Smooth((0, 0.7f), (0.6f, 0.5f), (1, 0)),
        };
        _ = new SceneObject("Flame") { Components = { flame } };
        return flame;
    }

    static SceneObject HealRay()
    {
        var (beam, sparks) = (new LineRenderer { SharedMaterial = Kit.Glow("beam", Color.White), Points = new Vector3[16], Width = 0.22f, Enabled = false }, Gather("#5CF2A0"));
        sparks.SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/plus") };
        (sparks.Size, sparks.Gravity) = (new(0.12f, 0.24f), -1.5f);
        var item = new PickUpItemHealRay { Beam = beam, Sparks = sparks, Sound = Humming("items/heal-ray") };
        return Held(Arsenal.HealRay, item).Holding(new SceneObject("Beam") { Components = { beam } }, sparks.Object, item.Sound.Object);
    }

    /// <summary>Goes on as long as it is told to.</summary>
    static AudioSource Humming(string sound)
    {
        var humming = Kit.Sound(sound);
        humming.Loop = true;
        return humming;
    }

    /// <summary>Small lights around a point.</summary>
    static ParticleSystem Gather(Color color)
    {
        var lights = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("twinkle", Color.White), StartColor = color, PlaysOnStart = false, Rate = 30, Lifetime = new(0.2f, 0.45f), Shape = EmitterShape.Ball, Radius = 0.12f, Speed = new(0.2f, 0.8f),
            Size = new(0.05f, 0.14f), AlphaOverLife = Curve.Smooth((0, 0), (0.3f, 1), (1, 0)),
        };
        _ = new SceneObject("Lights") { Components = { lights } };
        return lights;
    }

    /// <param name="sound">Of a shot.</param>
    /// <param name="flash">The colour at its muzzle then.</param>
    /// <param name="kick">Degrees by which a shot throws it up.</param>
    /// <param name="back">Metres by which it goes back.</param>
    /// <param name="seconds">Until it is steady again.</param>
    /// <param name="pitch">Of the sound.</param>
    static SceneObject Gun(Gear gear, PickupItemWithDelay item, string sound, Color flash, float kick, float back, float seconds, float pitch = 1)
    {
        var held = Held(gear, item);
        var (muzzle, voice) = (item.MuzzlePoint!.Object, Kit.Sound(sound, reach: 80));
        // Fights are heard from afar.
        (item.FireSound, voice.Pitch, voice.MinDistance, voice.Volume) = (voice, pitch, 5, 0.7f);
        if (flash.A > 0)
        {
            item.MuzzleFlash = Flash(flash);
            muzzle.Children.Add(item.MuzzleFlash.Object);
        }
        held.Children.Add(voice.Object);
        item.Recoil = item.Center!.Object.Add(Kick("Model", kick, back, seconds));
        return held;
    }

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
        var flash = new ParticleSystem
        {
            SharedMaterial = Kit.Glow("muzzle-flash", Color.White), StartColor = color, Rate = 0, Bursts = [new(0, 2)], Duration = 0.05f, Loops = false, PlaysOnStart = false, IsLocal = true,
            Lifetime = 0.06f, Speed = 0, Size = new(0.35f, 0.6f), Turn = new(0, 360),
        };
        _ = new SceneObject("Flash") { Components = { flash } };
        return flash;
    }

    static SceneObject Held(Gear gear, PickupItem item)
    {
        var held = Held(gear);
        (item.Center, item.MuzzlePoint) = (held.Find("Center")!.Transform, held.Find("MuzzlePoint")!.Transform);
        (item.HolsterTransformOffset, item.FirstPersonTransform) = (held.Find("HolsterTransformOffset")!.Transform, held.Find("FirstPersonTransform")!.Transform);
        held.Add(item);
        return held;
    }

    static SceneObject Held(Gear gear) => new(gear.Name)
    {
        Children =
        {
            new SceneObject("Center")
            {
                Transform = { LocalPosition = shoulder },
                Children = { Toy.Object("Model", gear.Mesh).At(0, 0, Arm), new SceneObject("MuzzlePoint") { Transform = { LocalPosition = gear.Muzzle + new Vector3(0, 0, Arm) } } },
            },
            new SceneObject("HolsterTransformOffset") { Transform = { LocalPosition = shoulder + new Vector3(0, 0.1f, Arm + 0.1f), LocalAngles = new(60, 90, 0) } },
            new SceneObject("FirstPersonTransform") { Transform = { LocalPosition = gear.PlaceInView - (shoulder + new Vector3(0, 0, Arm)) * gear.ScaleInView, LocalScale = new(gear.ScaleInView) } },
        },
    };
}
