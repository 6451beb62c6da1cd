namespace Pavuro.Content;

/// <summary>Small parts of which screens are made.</summary>
static class Pieces
{
    internal static Label Number() => new("Number") { Text = "", Plain = true, Look = TextLook.Number };

    internal static Picture Icon(string name, Color? color = null, float size = 32) => new(name) { Sprite = Assets.Texture("icons/" + name), Size = new(size), Color = color ?? Look.Accent };
}
