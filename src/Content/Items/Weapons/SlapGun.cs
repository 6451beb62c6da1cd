/*
 * Builds the slap gun, whose model is a palm with four fingers and a thumb on a short barrel. Hold
 * gives the component two slap sounds and wave ammunition.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>A large white hand.</summary>
sealed class SlapGun : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.2f, 0.8f),
            Grip(Paint.Ink),
            Form.Box(Paint.Orange, 0.2f, 0.22f, 0.36f, 0.05f).At(0, 0.15f, 0.06f),
            Barrel(Paint.Steel, 0.045f, 0.3f).At(0, 0.15f, 0.36f),
            Form.Box(Paint.White, 0.3f, 0.3f, 0.12f, 0.05f).At(0, 0.18f, 0.56f),
            Finger(-0.11f, 0.42f), Finger(-0.037f, 0.46f), Finger(0.037f, 0.46f), Finger(0.11f, 0.42f),
            Form.Box(Paint.White, 0.08f, 0.2f, 0.1f, 0.035f).Turn(roll: -50).At(0.2f, 0.2f, 0.56f),
            Barrel(Paint.Red, 0.11f, 0.06f).At(0, 0.15f, 0.48f));

    /// <summary>
    /// Kick and back are negative, unlike those of the shotgun, so the hand moves the opposite way
    /// when it fires.
    /// </summary>
    protected override PickupItem Hold() =>
        Gun(new PickupItemSlapGun { SlapSounds = [Assets.Sound("items/slap-1"), Assets.Sound("items/slap-2")],
            Ammunition = Keep(4, Projectiles.Wave()) },
        "items/slap-1", Color.Clear, kick: -10, back: -0.5f, seconds: 0.35f);

    /// <summary>
    /// The fingers share the palm's z. The outer ones start at 0.42 - 0.12 = 0.3, below the palm's
    /// upper edge at 0.33, so no gap shows.
    /// </summary>
    static Part Finger(float x, float y) => Form.Box(Paint.White, 0.066f, 0.24f, 0.1f, 0.03f).At(x, y, 0.56f);
}
