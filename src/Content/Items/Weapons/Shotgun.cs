/*
 * Builds the shotgun from a model with two mirrored barrels and a component that fires small
 * glowing steel balls. Gun adds the shot sound, the flash color and the recoil.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>Two barrels, and a stock of wood.</summary>
sealed class Shotgun : ItemTemplate
{
    /// <summary>
    /// The rings repeat the barrels' offsets, x = -0.06 and 0.06 at y = 0.17, so a barrel that
    /// moves must take its ring along.
    /// </summary>
    protected override Gear Gear { get; } =
        new(new(0, 0.15f, 0.86f),
            Form.Box(Paint.Bark, 0.12f, 0.2f, 0.44f, 0.05f).Turn(pitch: -16).At(0, 0.02f, -0.22f),
            Form.Box(Paint.Steel, 0.17f, 0.18f, 0.26f, 0.04f).At(0, 0.12f, 0.08f),
            Barrel(Paint.Ink, 0.06f, 0.66f).At(-0.06f, 0.17f, 0.5f),
            Barrel(Paint.Ink, 0.06f, 0.66f).At(0.06f, 0.17f, 0.5f),
            Form.Box(Paint.Wood, 0.18f, 0.11f, 0.3f, 0.04f).At(0, 0.08f, 0.42f),
            // Two rings, and a bead for aiming.
            Form.Ring(Paint.Gold, 0.066f, 0.016f).Turn(pitch: 90).At(-0.06f, 0.17f, 0.78f),
            Form.Ring(Paint.Gold, 0.066f, 0.016f).Turn(pitch: 90).At(0.06f, 0.17f, 0.78f),
            Form.Ball(Paint.Gold, 0.022f).At(0, 0.25f, 0.78f));

    protected override PickupItem Hold() => Gun(
        new PickupItemShotgun { BulletSpeed = 100,
            Ammunition = Keep(20, Projectiles.Bullet("#FFC890", Form.Ball(Paint.Steel, 0.035f).Glowing(0.5f))) },
        "items/shot-heavy", "#FFC890", kick: 16, back: 0.22f, seconds: 0.5f);
}
