/*
 * Builds the single throwing star and the fan of three. Star makes the shapes for both held models
 * and for the stars that fly, and Small shrinks the held model of either item after Gun has
 * equipped it.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>A star with four points.</summary>
sealed class ThrowingStar : ItemTemplate
{
    protected override Gear Gear { get; } = new(new(0, 0, 0.3f), Star());

    /// <summary>
    /// The red star is deeper than the steel one, 0.075 against 0.06, so it shows on both faces.
    /// </summary>
    internal static Part[] Star() =>
    [
        Form.Cut(Paint.Steel, 0.06f, Form.Star(4, 0.34f, 0.11f)),
        Form.Ring(Paint.Ink, 0.06f, 0.025f).Turn(pitch: 90),
        Form.Cut(Paint.Red, 0.075f, Form.Star(4, 0.17f, 0.075f)),
    ];

    protected override PickupItem Hold() =>
        Small(Gun(new PickupItemThrowingStar { Ammunition = Keep(6, Projectiles.Star("#D8E2EE", fall: 60, Star())) }, "items/throw",
            Color.Clear, kick: -50, back: -0.3f, seconds: 0.3f));

    /// <summary>In the first-person view, full-sized stars would look as large as a door.</summary>
    internal static PickupItem Small(PickupItem stars)
    {
        // Only the held model shrinks. The flying star is built from its own parts and keeps its
        // size.
        stars.Center!.Object.Find("Model")!.Transform.LocalScale = new(0.5f);
        return stars;
    }
}

/// <summary>Three of them, fanned out.</summary>
sealed class MultiThrowingStar : ItemTemplate
{
    /// <summary>
    /// The stars lie at z = 0, -0.08 and -0.16. These steps are larger than the greatest depth of
    /// 0.075, so overlapping stars do not cut into each other.
    /// </summary>
    protected override Gear Gear { get; } = new(new(0, 0, 0.3f),
    [
        .. ThrowingStar.Star().Select(part => part.Turn(roll: 20).At(0.2f, -0.03f, -0.08f)),
        .. ThrowingStar.Star().Select(part => part.At(0, 0.08f)),
        .. ThrowingStar.Star().Select(part => part.Turn(roll: -20).At(-0.2f, -0.03f, -0.16f)),
    ]);

    protected override PickupItem Hold() =>
        ThrowingStar.Small(Gun(
            new PickupItemMultiThrowingStar { Ammunition = Keep(10, Projectiles.Star("#7CD0FF", fall: 90, ThrowingStar.Star())) },
        "items/throw", Color.Clear, kick: -30, back: -0.2f, seconds: 0.09f));
}
