/*
 * Builds the impulse gun: a fixed horn model in Gear, and in Hold the item with a ball that shows
 * the charge. The ball is made first because the component takes its transform, but it can only be
 * attached once Held has returned an item with a muzzle point.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>A horn of golden rings. While it charges, a ball of force grows in front of it.</summary>
sealed class ImpulseGun : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.15f, 0.7f),
            Grip(Paint.Ink),
            Form.Box(Paint.Teal, 0.2f, 0.22f, 0.4f, 0.05f).At(0, 0.15f, 0.05f),
            Barrel(Paint.White, 0.08f, 0.4f, 0.24f).At(0, 0.15f, 0.44f),
            Barrel(Paint.Ink, 0.2f, 0.02f).At(0, 0.15f, 0.645f),
            Form.Ball(Paint.Sky, 0.09f).At(0, 0.15f, 0.62f).Glowing(0.8f),
            Form.Ring(Paint.Gold, 0.13f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.33f),
            Form.Ring(Paint.Gold, 0.17f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.46f))
    {
        ScaleInView = Bulky,
    };

    protected override PickupItem Hold()
    {
        var charge = new SceneObject("Charge")
        {
            Components = { new MeshFilter { Mesh = Shapes.Sphere(20, 12) },
                new MeshRenderer { SharedMaterial = Effects.Force(rim: 2), Shadows = ShadowMode.Off } },
        };
        // Two nested objects keep two scales apart. The component gets the outer one, and the
        // inner one keeps its own 0.45, so an outer scale of 1 shows the ball at 0.45.
        var size = new SceneObject("ChargeSize") { Children = { charge } };
        charge.Transform.LocalScale = new(0.45f);
        // Inactive at first, so that an idle gun shows no ball.
        size.SetActive(false);
        var item = Held(new PickupItemImpulseGun
        {
            // When fully charged, it dents the ground.
            ChargeCurve = Curve.Smooth((0, 0.12f), (1.2f, 0.85f), (2.5f, 1.08f)), ChargeObject = size.Transform,
            ChargeSound = Humming("items/charging"), ReleaseSound = Kit.Sound("items/impulse", reach: 50),
            Ammunition = Keep(4, Projectiles.Wave()),
        });
        // Center is read only after Held, and a missing model fails right here instead of later in
        // play.
        item.Model = item.Center!.Object.Find("Model")!.Transform;
        item.MuzzlePoint!.Object.Children.Add(size);
        item.ReleaseSound.MinDistance = 10;
        item.Object.Holding(item.ChargeSound.Object, item.ReleaseSound.Object);
        return item;
    }
}
