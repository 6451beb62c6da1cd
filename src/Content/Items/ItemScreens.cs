/*
 * Builds the crosshair with its charge ring, hit marker and ammo count, and adds it to the screen
 * for touch or for other input. CrossHair creates the pictures first, then hands their components
 * to the CrossHair component, which works on them later.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>The display over the world for the items that players hold.</summary>
static class ItemScreens
{
    /// <summary>On touch screens, the crosshair is behind all buttons.</summary>
    internal static void AddTo(PlayModeScreens screens)
    {
        if (screens.IsTouch)
            screens.Main.Add(CrossHair(touch: true), at: 0);
        else
            screens.Display.Add(CrossHair(touch: false), at: -10);
    }

    static Box CrossHair(bool touch)
    {
        // The hit marker starts out clear, so it is invisible until its color is set.
        var (mark, charge, hit) = (Sign("crosshair", 40), Sign("crosshair-ring", 74), Sign("hit-marker", 48));
        (charge.Fill, hit.Color) = (FillKind.Radial, Color.Clear);
        var count = new Label("Count") { Look = TextLook.Number, Plain = true, Components = { Rim() } };
        // The pivot is at the left edge, so the row grows to the right when the count gets wider.
        var ammo = new Row("Ammo")
        {
            Anchor = Anchor.Center with { Pivot = new(0, 0.5f) }, Position = new(56, -44), Spacing = Look.Small,
            Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/ammo"), Size = new(26), Components = { Rim() } }, count },
        };
        // AmmoRoot is set just for touch, though the row is added in both cases. The curve holds 1
        // until 0.12 and reaches 0 at 0.4.
        var crossHair = new CrossHair
        {
            Mark = mark.Get<Image>()!, ChargeFill = charge.Get<Image>()!, HitIndicator = hit.Get<Image>()!, AmmoCount = count.Get<Text>()!,
            AmmoRoot = touch ? ammo : null, FadeCurve = Curve.Linear((0, 1), (0.12f, 1), (0.4f, 0)),
        };
        var box = new Box("CrossHair") { Anchor = Anchor.Fill, Components = { crossHair }, Children = { charge, mark, hit, ammo } };
        // Starts hidden; it has to be activated before it shows.
        box.SetActive(false);
        return box;
    }

    /// <summary>A dark outline, because many targets have the same colors as the display.</summary>
    static OutlineEffect Rim() => new() { Distance = new(2), Color = Color.Black.WithAlpha(0.55f) };

    /// <summary>
    /// The name serves as both the object's name and the icon's file name, so renaming one means
    /// renaming the other.
    /// </summary>
    static Picture Sign(string name, float size) =>
        new(name) { Anchor = Anchor.Center, Sprite = Assets.Texture($"icons/{name}"), Size = new(size), Components = { Rim() } };
}
