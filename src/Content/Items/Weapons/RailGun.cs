/*
 * Builds the rail gun, with the model in Gear and the charging effects in Hold. The component is
 * created with its sound and particles, then Gun equips it, and last the effects are attached to
 * the finished item.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>Two rails with light between them, which grows while the gun charges.</summary>
sealed class RailGun : ItemTemplate
{
    /// <summary>
    /// The point at z = 0.98 lies just beyond the rails, which end at 0.5 + 0.95 / 2 = 0.975.
    /// Longer rails need it moved too.
    /// </summary>
    protected override Gear Gear { get; } =
        new(new(0, 0.17f, 0.98f),
            Grip(Paint.Ink),
            Form.Box(Paint.Slate, 0.2f, 0.26f, 0.5f, 0.05f).At(0, 0.17f, -0.04f),
            Form.Box(Paint.White, 0.08f, 0.07f, 0.95f, 0.02f).At(0, 0.27f, 0.5f),
            Form.Box(Paint.White, 0.08f, 0.07f, 0.95f, 0.02f).At(0, 0.07f, 0.5f),
            Barrel("#7CE0FF", 0.045f, 0.85f).At(0, 0.17f, 0.45f).Glowing(),
            Form.Box(Paint.Blue, 0.13f, 0.3f, 0.06f).At(0, 0.17f, 0.4f),
            Form.Box(Paint.Blue, 0.13f, 0.3f, 0.06f).At(0, 0.17f, 0.66f),
            Form.Box(Paint.Blue, 0.13f, 0.3f, 0.06f).At(0, 0.17f, 0.92f),
            Barrel(Paint.Ink, 0.05f, 0.28f).At(0, 0.35f, 0))
    {
        ScaleInView = 0.6f, PlaceInView = new(0.3f, -0.34f, 0.66f),
    };

    protected override PickupItem Hold()
    {
        var item = new PickupItemRailGun { ChargeCurve = Curve.Smooth((0, 0), (2, 1)), HitColor = "#7CE0FF", ChargeSound =
            Humming("items/charging"), ChargeParticles = Gather("#7CE0FF"), Ammunition = Keep(4, Projectiles.Ray("#7CE0FF")) };
        // The result is ignored because the item is set up in place. This has to come before the
        // muzzle point is used below.
        Gun(item, "items/ray-shot", "#9CE8FF", kick: 12, back: 0.25f, seconds: 0.8f);
        item.MuzzlePoint!.Object.Children.Add(item.ChargeParticles.Object);
        item.Object.Children.Add(item.ChargeSound.Object);
        return Scaled(item);
    }
}
