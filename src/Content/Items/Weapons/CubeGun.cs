/*
 * Builds the cube gun, its variant for models, and the pickup. The base Fill adds the plain gun
 * through Hold, and Fill then passes a PickupItemModelGun through the same private overload. Both
 * guns draw on the same two pools, one of flying cubes and one of digging rays.
 */
using Pavuro.Client.Items;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Four claws that hold the next cube.</summary>
sealed class CubeGun : ItemTemplate
{
    /// <summary>
    /// Set by the first Hold and reused by the second; otherwise Keep would register a second pair
    /// of pools.
    /// </summary>
    Pool? bullets, rays;

    protected override Gear Gear { get; } =
        new(new(0, 0.16f, 0.75f),
            Grip(Paint.Ink),
            Form.Box(Paint.Yellow, 0.28f, 0.28f, 0.44f, 0.05f).At(0, 0.16f, 0.1f),
            Form.Box(Paint.Ink, 0.3f, 0.06f, 0.32f, 0.01f).At(0, 0.16f, 0.1f),
            Claw(45), Claw(135), Claw(225), Claw(315))
    {
        ScaleInView = Bulky,
    };

    protected override void Fill(TemplatePool pool)
    {
        // Has to create both pools, since it also hands them to the pool manager. A pool that Keep
        // made after this call would not get there.
        base.Fill(pool);
        var modelGun = Hold(new PickupItemModelGun { VariantID = 1, CubeDestroyedSound = Assets.Sound("build/cube-crumbled") });
        // Plays as long as the lights are visible.
        var charging = Humming("items/charging");
        // The object above it is inactive until the gun charges, so starting by itself ties the
        // sound to that object being switched on.
        charging.PlaysOnStart = true;
        modelGun.ChargeObject.Children.Add(charging.Object);
        pool.Add(modelGun);
    }

    protected override QBPickupItemBaseObject Lie(AvatarItemType item)
    {
        var pickup = base.Lie(item);
        // Relies on the name that Lying gives the mesh. Below that object the cube inherits its
        // scale and offset, and so sits between the claws as in the held gun.
        pickup.PickupItem.PickupObject!.Find("Thing")!.Children.Add(LoadedCube());
        return pickup;
    }

    protected override PickupItem Hold() => Hold(new PickupItemCubeGun());

    PickupItemCubeGun Hold(PickupItemCubeGun item)
    {
        var (cube, charge, builds, digs) = (LoadedCube(), Gather("#FF6A4A"), Cursor("#80FF66E6"), Cursor("#FF5940E6"));
        (charge.PlaysOnStart, charge.Radius) = (true, 0.25f);
        charge.Object.SetActive(false);
        (item.NextCube, item.ChargeObject, item.PrimaryCursor, item.SecondaryCursor) =
            (cube.Get<CubeBullet>()!, charge.Object, builds, digs);
        (item.Ammunition, item.DiggingRays) = (bullets ??= Keep(4, FlyingCube()), rays ??= Keep(4, Projectiles.Ray("#8CF060", 0.16f)));
        (item.DigSound, item.LandingSound) = (Kit.Sound("items/cube-gun-release"), Assets.Sound("build/cube-landed"));
        // A clear color has no alpha, so Gun skips the muzzle flash. The lines below need the
        // center and muzzle point that this call creates.
        Gun(item, "items/cube-gun", Color.Clear, kick: 8, back: 0.12f, seconds: 0.3f);
        item.Center!.Object.Find("Model")!.Children.Add(cube);
        item.MuzzlePoint!.Object.Children.Add(charge.Object);
        item.Object.Holding(item.DigSound.Object, builds.Object, digs.Object);
        // Comes last, because it looks for particle systems that already hang below the item; it
        // finds the inactive charge lights too.
        return Scaled(item);
    }

    /// <summary>
    /// Rolls after moving 0.155 off the axis, so the claw swings around the barrel. At 45 degrees
    /// that gives about 0.11 sideways and up, before the final lift of 0.16.
    /// </summary>
    static Part Claw(float roll) => Form.Box(Paint.Steel, 0.06f, 0.05f, 0.42f, 0.015f).At(0, 0.155f, 0.46f).Turn(roll: roll).At(0, 0.16f);

    /// <summary>Outlines a cell.</summary>
    static GUICellCursor Cursor(Color color)
    {
        var cursor = new GUICellCursor { Material = new("UnlitFade") { Color = color }, LineMesh = true, LineWidth = 0.03f,
            FadeInTime = 0.2f, FadeOutTime = 0.2f };
        _ = new SceneObject("CellCursor") { Components = { cursor } };
        return cursor;
    }

    static SceneObject LoadedCube() => new("LoadedCube")
    {
        Transform = { LocalPosition = new(0, 0.16f, 0.58f), LocalScale = new(0.2f) },
        Components = { new CubeBullet(), new MeshFilter(), new MeshRenderer() },
    };

    static Bullet FlyingCube()
    {
        // The scale is on the child, so the bullet and its trail stay unscaled.
        var cube = new SceneObject("Cube") { Transform = { LocalScale = new(0.4f) },
            Components = { new CubeBullet(), new MeshFilter(), new MeshRenderer() } };
        var bullet = new Bullet { Model = cube.Get<MeshRenderer>(),
            Trail = new() { SharedMaterial = Projectiles.Ribbon(Paint.Yellow), Lifetime = 0.14f, StartWidth = 0.3f, Spacing = 0.3f } };
        _ = new SceneObject("Bullet") { Components = { bullet, bullet.Trail }, Children = { cube } };
        return bullet;
    }
}
