/*
 * Builds the two guns that change the size of players. Both follow the same pattern: Gear lists
 * the shapes of the model, and Hold passes a component with ray ammunition to Gun. They share one
 * shot sound and differ in its pitch, their colors and their recoil.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>The gun that shrinks players to mice looks like a mouse itself.</summary>
sealed class MouseGun : ItemTemplate
{
    /// <summary>
    /// The body is an outline of radius and height, spun around the y axis and then laid along z.
    /// Its tip at height 0.42 ends up at z = 0.14 + 0.42 = 0.56, where the pink ball sits as a
    /// nose. Ears and eyes are pairs mirrored in x.
    /// </summary>
    protected override Gear Gear { get; } =
        new(new(0, 0.15f, 0.7f),
            Grip(Paint.Ink),
            Form.Turned("#C9B8D8",
                new(0, 0.42f), new(0.06f, 0.38f), new(0.16f, 0.12f),
                new(0.17f, -0.06f), new(0.1f, -0.2f), new(0, -0.22f)).Turn(pitch: 90).At(0, 0.16f, 0.14f),
            Form.Disc(Paint.Pink, 0.11f, 0.04f).At(-0.14f, 0.33f, 0.1f),
            Form.Disc(Paint.Pink, 0.11f, 0.04f).At(0.14f, 0.33f, 0.1f),
            Form.Ball(Paint.Pink, 0.06f).At(0, 0.16f, 0.58f).Glowing(0.5f),
            Form.Ball(Paint.Ink, 0.03f).At(-0.08f, 0.24f, 0.38f),
            Form.Ball(Paint.Ink, 0.03f).At(0.08f, 0.24f, 0.38f),
            Barrel(Paint.Pink, 0.025f, 0.3f).Turn(pitch: -35).At(0, 0.24f, -0.2f))
    {
        ScaleInView = Bulky,
    };

    /// <summary>
    /// The pitch of 1.7 makes the shared sound higher, against 0.6 for the growth gun.
    /// </summary>
    protected override PickupItem Hold() =>
        Gun(new PickupItemMouseGun { HitColor = "#FF9AD0", Ammunition = Keep(4, Projectiles.Ray("#7CE0FF")) }, "items/ray-shot", "#FFB0E0",
            kick: 8, back: 0.1f, seconds: 0.5f, pitch: 1.7f);
}

/// <summary>Its rings grow towards the muzzle.</summary>
sealed class GrowthGun : ItemTemplate
{
    /// <summary>
    /// The yellow shape is an arrow with its tip at y = 0.16. It is drawn facing forward, so the
    /// yaw of 90 turns it to be seen from the sides.
    /// </summary>
    protected override Gear Gear { get; } =
        new(new(0, 0.15f, 0.7f),
            Grip(Paint.Ink),
            Form.Box(Paint.Green, 0.2f, 0.22f, 0.42f, 0.06f).At(0, 0.15f, 0.08f),
            Barrel(Paint.White, 0.05f, 0.36f, 0.13f).At(0, 0.15f, 0.46f),
            Barrel(Paint.Ink, 0.1f, 0.02f).At(0, 0.15f, 0.645f),
            Form.Ring(Paint.Green, 0.1f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.36f),
            Form.Ring(Paint.Green, 0.13f, 0.03f).Turn(pitch: 90).At(0, 0.15f, 0.48f),
            Form.Ring(Paint.Green, 0.17f, 0.035f).Turn(pitch: 90).At(0, 0.15f, 0.62f),
            Form.Cut(Paint.Yellow, 0.1f,
                new(0, 0.16f), new(0.12f, 0.02f), new(0.05f, 0.02f), new(0.05f, -0.1f),
                new(-0.05f, -0.1f), new(-0.05f, 0.02f), new(-0.12f, 0.02f)).Turn(yaw: 90).At(0, 0.36f, 0.06f).Glowing(0.3f))
    {
        ScaleInView = Bulky,
    };

    protected override PickupItem Hold() =>
        Gun(new PickupItemGrowthGun { HitColor = "#7CF06A", Ammunition = Keep(4, Projectiles.Ray("#7CE0FF")) }, "items/ray-shot", "#B0FF9A",
            kick: 12, back: 0.12f, seconds: 0.6f, pitch: 0.6f);
}
