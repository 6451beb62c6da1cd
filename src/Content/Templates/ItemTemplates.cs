using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>Weapons and other things to pick up, and what of them is seen in the hand.</summary>
static class ItemTemplates
{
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

    internal static void FillHeld(TemplatePool pool)
    {
        pool.AvatarItemCenterGun = Held(Arsenal.Blaster);
        pool.AvatarItemImpulseGun = Held(Arsenal.ImpulseGun);
        pool.AvatarItemBazooka = Held(Arsenal.Bazooka);
        pool.AvatarItemRailGun = Held(Arsenal.RailGun);
        pool.AvatarItemShotgun = Held(Arsenal.Shotgun);
        pool.AvatarItemSword = Held(Arsenal.Sword);
        pool.AvatarItemFlamethrower = Held(Arsenal.Flamethrower);
        pool.AvatarItemCubeGun = Held(Arsenal.CubeGun);
        pool.AvatarItemSixShooter = Held(Arsenal.SixShooter);
        pool.AvatarItemDoubleSixShooter = Held(Arsenal.SixShooters);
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
        pool.AvatarItemCollectTheItem = Held(new("CollectTheItem", new Mesh(), new(0, 0, 0.3f))).Holding(new SceneObject("CubeModelAttachPoint").At(0, 0.1f, 0.5f));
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

    static SceneObject Held(Gear gear) => new(gear.Name)
    {
        Children =
        {
            new SceneObject("Center") { Children = { Toy.Object("Model", gear.Mesh), new SceneObject("MuzzlePoint") { Transform = { LocalPosition = gear.Muzzle } } } },
            new SceneObject("HolsterTransformOffset"),
            new SceneObject("FirstPersonTransform") { Transform = { LocalPosition = new(0.34f, -0.34f, 0.55f) } },
        },
    };
}
