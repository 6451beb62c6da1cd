/*
 * Builds the machine gun and a pool of 16 glowing bullets for it, with everything else left to the
 * shared Gun method.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>The machine gun: a bright toy with a barrel that glows.</summary>
sealed class CenterGun : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.15f, 0.72f),
            Grip(Paint.Ink),
            Form.Box(Paint.Blue, 0.2f, 0.22f, 0.5f, 0.05f).At(0, 0.15f, 0.12f),
            Barrel(Paint.Steel, 0.07f, 0.3f).At(0, 0.16f, 0.46f),
            Barrel(Paint.Orange, 0.1f, 0.09f).At(0, 0.16f, 0.64f),
            Form.Tube(Paint.Yellow, 0.07f, 0.14f).At(0, 0.3f, 0.05f).Glowing(0.5f),
            Form.Box(Paint.White, 0.22f, 0.05f, 0.36f, 0.01f).At(0, 0.14f, 0.12f));

    /// <summary>
    /// The short recoil suits rapid fire: of the 0.1 seconds, the muzzle is highest after 0.015 and
    /// the push back is over at 0.08. The ball is stretched 3.2 times along its flight to look like
    /// a streak.
    /// </summary>
    protected override PickupItem Hold() => Gun(
        new PickupItemCenterGun { BulletSpeed = 70,
            Ammunition = Keep(16, Projectiles.Bullet("#7CE0FF", Form.Ball("#BFF2FF", 0.06f).Scale(1, 1, 3.2f).Glowing())) },
        "items/shot-light", "#7CE0FF", kick: 3, back: 0.035f, seconds: 0.1f);
}
