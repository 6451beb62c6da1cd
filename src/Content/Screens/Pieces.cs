namespace Pavuro.Content;

/// <summary>Small parts of which screens are made.</summary>
static class Pieces
{
    const int HighestBadge = 60;

    internal static Label Number() => new("Number") { Text = "", Plain = true, Look = TextLook.Number };

    /// <summary>The picture for a level.</summary>
    internal static Sprite? BadgeOf(int level) => Assets.Texture($"badges/level-{Math.Clamp(level, 0, HighestBadge)}");

    internal static Picture Icon(string name, Color? color = null, float size = 32) =>
        new(name) { Sprite = Assets.Texture("icons/" + name), Size = new(size), Color = color ?? Look.Accent };
}
