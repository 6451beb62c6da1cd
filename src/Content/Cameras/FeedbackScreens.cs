/*
 * Builds the overlays that tint the screen when the local player is hurt, healed, poisoned,
 * burning or frozen. AddTo creates a fresh set for one first-person camera and hands the
 * indicators inside to the camera components, which reach them through those references. All
 * pictures start as a rim stretched over the screen; ailments are made translucent, and the ones
 * used in play also pulse. Samples shows the same building blocks without any camera, with the
 * ailments standing still.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Shows the local player that the avatar takes damage, heals or is affected by something.</summary>
static class FeedbackScreens
{
    /// <summary>Makes even small hits visible.</summary>
    static readonly Curve strength = Curve.Smooth((0, 0), (0.18f, 0.5f), (1, 1));

    /// <summary>Behind all other screens.</summary>
    const int Order = -1;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Damage", static _ => ScreenShow.Create(Damage()).Get<DamageIndicator>()!.ShowDamage(90, null, PlayerKilledByType.Sword)),
        new("Healing", static _ => ScreenShow.Create(Healing()).Get<HealingIndicator>()!.ShowHealing(-10, null, PlayerKilledByType.None)),
        new("Poison", () => Ailment("poison")), new("Fire", () => Ailment("burning")), new("Ice", () => Ailment("frozen")),
    ];

    /// <summary>The indicators are attached to the camera until it starts, then to the screen.</summary>
    internal static void AddTo(PlayCameras cameras, FirstPersonCamera camera)
    {
        // Both components must already sit on their objects, because the overlays become children
        // of those. Damage and healing hang below the whole camera set, but the modifiers below
        // the first-person camera only.
        var (damage, healing, modifiers) = (Damage(), Healing(), Modifiers());
        (cameras.DamageIndicator, cameras.HealingIndicator, camera.ModifierIndicator) =
            (damage.Get<DamageIndicator>(), healing.Get<HealingIndicator>(), modifiers.Get<ModifierIndicator>());
        cameras.Object.Children.Add(damage);
        cameras.Object.Children.Add(healing);
        camera.Object.Children.Add(modifiers);
    }

    static Overlay Damage()
    {
        // The same rim instance goes to the indicator and into the children, so the indicator
        // controls the picture that is on display.
        var rim = Rim("damage");
        var picture = new Picture("Arrow") { Sprite = Assets.Texture("icons/damage-direction"), Size = new(104), Color = Look.Warning };
        var arrow = new DamageArrow { Image = picture };
        picture.Add(arrow);
        return new("Damage")
        {
            Order = Order,
            Components = { new DamageIndicator { DamageOverlay = rim, DirectionArrowBase = arrow, IndicationRadius = 200,
                MinSeconds = 0.6f, MinArrowSeconds = 1.4f, Fade = strength } },
            Children = { rim, new Box("Arrows") { Anchor = Anchor.Center, Children = { picture } } },
        };
    }

    static Overlay Healing()
    {
        var rim = Rim("healing");
        return new("Healing") { Order = Order, Components = { new HealingIndicator { HealthOverlay = rim } }, Children = { rim } };
    }

    static Overlay Modifiers()
    {
        // At 0.3 pulses per second, ice takes about 3.3 seconds per pulse, while fire flickers 2.6
        // times a second.
        var (poison, fire, ice) = (Pulsing("poison", 0.4f, 0.9f), Pulsing("burning", 0.35f, 2.6f), Pulsing("frozen", 0.5f, 0.3f));
        return new("Modifiers")
        {
            Order = Order, Components = { new ModifierIndicator { PoisonOverlay = poison, FireOverlay = fire, IceOverlay = ice } },
            Children = { poison.Image.Object, fire.Image.Object, ice.Image.Object },
        };
    }

    /// <param name="faintest">Minimum opacity between two pulses.</param>
    /// <param name="beats">Pulses per second.</param>
    static ModifierIndicator.AnimatedImage Pulsing(string name, float faintest, float beats)
    {
        var picture = Ailment(name);
        // StartColor takes the 0.6 opacity set by Ailment, so faintest has to stay below 0.6 to be
        // the minimum. Poison, for example, goes from 0.6 to 0.4 at the middle of the curve and
        // back.
        var animator =
            picture.Add(new ImageAnimator { Image = picture, StartColor = picture.Color, EndColor = Color.White.WithAlpha(faintest),
                Speed = beats, Curve = Curve.Smooth((0, 0), (0.5f, 1), (1, 0)) });
        // The curve ends at the value it starts with, so it repeats without a jump.
        animator.Curve.Loops = true;
        return new(picture, animator, null, picture.Add<CanvasGroup>());
    }

    /// <summary>Translucent, so that players still see what comes from the side.</summary>
    static Picture Ailment(string name)
    {
        var rim = Rim(name);
        rim.Color = Color.White.WithAlpha(0.6f);
        return rim;
    }

    /// <summary>
    /// The name selects the texture below overlays/. Without a kept aspect, the rim reaches all
    /// edges on screens of any shape.
    /// </summary>
    static Picture Rim(string name) => new(name) { Anchor = Anchor.Fill, Sprite = Assets.Texture("overlays/" + name), KeepAspect = false };
}
