/*
 * Builds the bazooka and its rocket. Hold makes the rocket template, registers a pool of four
 * through Keep, and leaves the model, sound, flash and recoil to Gun.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>A green tube with a rocket in it.</summary>
sealed class Bazooka : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.22f, 0.9f),
            Grip(Paint.Ink, 0.12f),
            Barrel(Paint.Green, 0.15f, 1.1f).At(0, 0.22f, 0.1f),
            Barrel(Paint.Ink, 0.17f, 0.1f, 0.21f).At(0, 0.22f, 0.66f),
            Barrel(Paint.Ink, 0.22f, 0.14f, 0.16f).At(0, 0.22f, -0.48f),
            Form.Turned(Paint.Red, new(0, 0.2f), new(0.07f, 0.1f), new(0.12f, -0.06f), new(0.12f, -0.1f)).Turn(pitch: 90)
                .At(0, 0.22f, 0.74f),
            Form.Box(Paint.Ink, 0.05f, 0.14f, 0.16f).At(0.1f, 0.4f, 0.2f),
            Barrel(Paint.Yellow, 0.158f, 0.07f).At(0, 0.22f, 0.34f))
    {
        // Held turns this into the offset of the view: (0.34, -0.42, 0.72) minus half of (0.36,
        // 0.24, 0.5) gives (0.16, -0.54, 0.47).
        ScaleInView = 0.5f, PlaceInView = new(0.34f, -0.42f, 0.72f),
    };

    /// <summary>
    /// Keep has to run in here, because the base Fill hands over the collected pools right after
    /// calling Hold.
    /// </summary>
    protected override PickupItem Hold() =>
        Gun(new PickupItemBazooka { Ammunition = Keep(4, Rocket()) }, "items/rocket", "#FFB060", kick: 6, back: 0.3f, seconds: 0.7f);

    static Bullet Rocket()
    {
        // Pitched the other way than a Barrel, so the nose points to -z, the direction of flight,
        // and the fins at 0.2 are at the rear.
        var rocket = Projectiles.Bullet("#FFB060",
            Form.Turned(Paint.Red, new(0, 0.34f), new(0.07f, 0.2f), new(0.1f, 0.08f), new(0.1f, -0.2f), new(0.06f, -0.26f))
                .Turn(pitch: -90),
            Form.Tube(Paint.White, 0.104f, 0.08f).Turn(pitch: -90).At(0, 0, -0.02f),
            Form.Box(Paint.Ink, 0.34f, 0.02f, 0.12f).At(0, 0, 0.2f),
            Form.Box(Paint.Ink, 0.02f, 0.34f, 0.12f).At(0, 0, 0.2f));
        rocket.Particles = Effects.Stream("smoke", "#D8D4CCA0", rate: 50, size: 0.5f, rises: 0.3f, spread: 0.05f);
        // The tail ends at 0.26, so smoke at 0.3 leaves just behind it.
        rocket.Object.Children.Add(new SceneObject("Smoke") { Transform = { LocalPosition = new(0, 0, 0.3f) },
            Children = { rocket.Particles.Object } });
        return rocket;
    }
}
