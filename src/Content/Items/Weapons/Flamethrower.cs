/*
 * Builds the flamethrower, whose small flame is a glowing part of the mesh, while the fire
 * consists of two particle systems at the muzzle. It uses Held instead of Gun, so it gets no
 * recoil, muzzle flash or ammunition pool.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>A red tank, and a small flame that never goes out.</summary>
sealed class Flamethrower : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.14f, 0.88f),
            Grip(Paint.Ink),
            Form.Box(Paint.Ink, 0.16f, 0.17f, 0.44f, 0.04f).At(0, 0.14f, 0.1f),
            Barrel(Paint.Red, 0.14f, 0.46f).At(0, -0.1f, 0.34f),
            Barrel(Paint.Yellow, 0.146f, 0.07f).At(0, -0.1f, 0.34f),
            Barrel(Paint.Steel, 0.05f, 0.4f).At(0, 0.15f, 0.5f),
            Barrel(Paint.Steel, 0.06f, 0.12f, 0.11f).At(0, 0.15f, 0.74f),
            Form.Turned(Paint.Orange, new(0, 0.12f), new(0.05f, 0), new(0.03f, -0.05f), new(0, -0.06f)).At(0, 0.08f, 0.84f).Glowing());

    protected override PickupItem Hold()
    {
        // A wide outer flame and a pale, thin core. The core's shorter life, set afterwards, keeps
        // it near the muzzle: at most 20 * 0.3 = 6 units, against 15 for the outer one, before
        // drag.
        var (flames, core) = (Flame("#FFC76E", rate: 90, size: 1.5f), Flame("#FFF0B0", rate: 40, size: 0.5f));
        core.Lifetime = new(0.15f, 0.3f);
        var item = Held(new PickupItemFlamethrower { MinTime = 0.5f, Flames = [flames, core], Sound = Humming("items/flamethrower") });
        item.MuzzlePoint!.Object.Holding(flames.Object, core.Object);
        item.Object.Children.Add(item.Sound.Object);
        // The flames must hang below the item by now, or they would get no scaler.
        return Scaled(item);
    }

    /// <summary>Small at the muzzle, wide and red at the end.</summary>
    static ParticleSystem Flame(Color color, float rate, float size)
    {
        // Does not start by itself; the item holds both systems in Flames.
        var flame = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/flame-white") }, StartColor = color,
            EndTint = "#FF3A08", PlaysOnStart = false, Rate = rate, Lifetime = new(0.5f, 0.75f), Speed = new(16, 20),
            Size = new(size * 0.7f, size), Drag = 0.6f, Gravity = -2, Angle = 4, Turn = new(0, 360), TurnSpeed = new(-90, 90),
            SizeOverLife = Curve.Linear((0, 0.12f), (1, 1.2f)),
            AlphaOverLife = Curve.Smooth((0, 0.7f), (0.6f, 0.5f), (1, 0)),
        };
        _ = new SceneObject("Flame") { Components = { flame } };
        return flame;
    }
}
