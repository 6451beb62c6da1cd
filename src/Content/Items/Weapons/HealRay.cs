/*
 * Builds the heal ray in two steps. Gear describes the fixed model as a list of simple shapes, and
 * Hold makes the live item with its beam, sparks and humming sound. The component gets references
 * to these three, and their objects become children of the item so that they follow it.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>White, with a red cross.</summary>
sealed class HealRay : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.15f, 0.72f),
            Grip(Paint.Ink),
            Form.Box(Paint.White, 0.22f, 0.24f, 0.46f, 0.07f).At(0, 0.15f, 0.08f),
            Cross(Paint.Red, 0.24f).At(0, 0.16f, 0.08f),
            Barrel(Paint.White, 0.08f, 0.26f).At(0, 0.15f, 0.42f),
            Form.Ring(Paint.Green, 0.12f, 0.035f).Turn(pitch: 90).At(0, 0.15f, 0.56f),
            Form.Ball("#5CF2A0", 0.09f).At(0, 0.15f, 0.58f).Glowing())
    {
        ScaleInView = Bulky,
    };

    protected override PickupItem Hold()
    {
        // The beam starts disabled because its 16 points are all still zero.
        var (beam, sparks) =
            (new LineRenderer { SharedMaterial = Kit.Glow("beam", Color.White), Points = new Vector3[16], Width = 0.22f, Enabled = false },
                Gather("#5CF2A0"));
        sparks.SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/plus") };
        (sparks.Size, sparks.Gravity) = (new(0.12f, 0.24f), -1.5f);
        var item = Held(new PickUpItemHealRay { Beam = beam, Sparks = sparks, Sound = Humming("items/heal-ray") });
        // The line renderer is a bare component and needs an object to sit on, while the sparks
        // and the sound already have theirs.
        item.Object.Holding(new SceneObject("Beam") { Components = { beam } }, sparks.Object, item.Sound.Object);
        return Scaled(item);
    }

    /// <summary>A cross that is visible on both sides.</summary>
    static Part Cross(Color color, float depth) =>
        Form.Cut(color, depth,
            new(-0.03f, 0.09f), new(0.03f, 0.09f), new(0.03f, 0.03f), new(0.09f, 0.03f),
            new(0.09f, -0.03f), new(0.03f, -0.03f), new(0.03f, -0.09f), new(-0.03f, -0.09f),
            new(-0.03f, -0.03f), new(-0.09f, -0.03f), new(-0.09f, 0.03f), new(-0.03f, 0.03f)).Turn(yaw: 90);
}
