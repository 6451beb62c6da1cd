using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Small parts of which screens are made.</summary>
static class Pieces
{
    /// <summary>A dialog with its title above what is in it, and a cross.</summary>
    internal static Panel Window(string name, string title, params ReadOnlySpan<SceneObject> content)
    {
        var window = new Panel(name)
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, Children = { Title(title) },
        };
        foreach (var part in content)
            window.Children.Add(part);
        return window.WithCross();
    }

    /// <summary>The centered title of a window. It keeps clear of the cross, also when nothing in the window is wider.</summary>
    internal static Row Title(string text) =>
        new("Header") { Padding = new(36, 0), Children = { new Label("Title") { Text = text, Look = TextLook.Title } } };

    /// <summary>Makes a window of a panel: a cross in its corner takes it away, and so does Escape.</summary>
    /// <param name="opener">See <see cref="ClosedBy"/>.</param>
    internal static Panel WithCross(this Panel window, PavuroControls? opener = null)
    {
        var cross = Buttons.Close();
        window.Children.Add(cross);
        return window.ClosedBy(cross, opener);
    }

    /// <summary>Makes a window of it, which one of its buttons takes away, and so does Escape.</summary>
    /// <param name="opener">The key that opens it, if there is one, closes it again.</param>
    internal static T ClosedBy<T>(this T window, PushButton button, PavuroControls? opener = null) where T : SceneObject
    {
        if (window.Get<PopElement>() is null)
            window.Add(new PopElement());
        button.Calls<PopElement>(static element => element.Pop());
        window.Add(new BackButtonHandler { InvokedButton = button, OpeningControl = opener });
        return window;
    }

    internal static Label Number() => new("Number") { Text = "", Plain = true, Look = TextLook.Number };

    /// <summary>Of a player or a team. One that is too long ends in dots.</summary>
    internal static Label Name(TextLook look, float width) => new("Name")
    {
        Text = "", Plain = true, Look = look, MaxWidth = width, Wraps = false, Components = { new AddDotsToTruncatedText() },
    };

    /// <summary>As they lie about in the world.</summary>
    internal static readonly Color Crystal = "#B06BF2";

    internal static Picture Icon(string name, Color? color = null, float size = 32) =>
        new(name) { Sprite = Assets.Texture("icons/" + name), Size = new(size), Color = color ?? (name == "crystal" ? Crystal : Look.Accent) };

    /// <summary>Lies under what is chosen or in use.</summary>
    internal static Picture Chosen() => new("Chosen")
    {
        Anchor = Anchor.Fill, Color = Look.Accent.WithAlpha(0.3f), Radius = Look.SmallRadius, BorderWidth = 4, EdgeColor = Look.Accent,
        KeepAspect = false,
    };

    /// <summary>Turns in the place of what isn't there yet.</summary>
    internal static Picture Spinner(float size, Color? color = null)
    {
        var spinner = Icon("spinner", color, size);
        spinner.Add(new RotateUIElement { RotationSpeed = -180 });
        return spinner;
    }

    /// <summary>A key with its name.</summary>
    /// <param name="ink">Of what it lies on; grey caps lie on dark windows.</param>
    internal static Panel KeyCap(string name, Color? ink = null) => new(name)
    {
        Look = PanelLook.Inset, Color = ink?.WithAlpha(0.14f) ?? Look.Raised, Padding = new(Look.Medium, Look.Tiny),
        MinWidth = 44, Height = 44,
        Children = { new Label { Text = name, Look = TextLook.Caption, Color = ink ?? Look.Text } },
    };
}
