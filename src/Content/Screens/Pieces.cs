using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Small building blocks for all screens.</summary>
static class Pieces
{
    /// <summary>A dialog with a title, the given content, and a close button.</summary>
    internal static Panel Window(string name, string title, params ReadOnlySpan<SceneObject> content)
    {
        var window = new Panel(name)
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Children = { Title(title) },
        };
        foreach (var part in content)
            window.Children.Add(part);
        return window.WithCross();
    }

    /// <summary>
    /// The centered title of a window. It leaves room for the close button, even when the rest of the window is narrower.
    /// </summary>
    internal static Row Title(string text) =>
        new("Header") { Padding = new(36, 0), Children = { new Label("Title") { Text = text, Look = TextLook.Title } } };

    /// <summary>Turns a panel into a window with a close button in its corner. Escape also closes it.</summary>
    /// <param name="opener">See <see cref="ClosedBy"/>.</param>
    internal static Panel WithCross(this Panel window, PavuroControls? opener = null)
    {
        var cross = Buttons.Close();
        window.Children.Add(cross);
        return window.ClosedBy(cross, opener);
    }

    /// <summary>Turns an element into a window that one of its buttons closes. Escape also closes it.</summary>
    /// <param name="opener">The key that opens the window, if any. It also closes it.</param>
    internal static T ClosedBy<T>(this T window, PushButton button, PavuroControls? opener = null) where T : SceneObject
    {
        if (window.Get<PopElement>() is null)
            window.Add(new PopElement());
        button.Calls<PopElement>(static element => element.Pop());
        window.Add(new BackButtonHandler { InvokedButton = button, OpeningControl = opener });
        return window;
    }

    internal static Label Number() => new("Number") { Text = "", Plain = true, Look = TextLook.Number, Wraps = false };

    /// <summary>The name of a player or team. Long names end in dots.</summary>
    internal static Label Name(TextLook look, float width) => new("Name")
    {
        Text = "", Plain = true, Look = look, MaxWidth = width, Wraps = false, Components = { new AddDotsToTruncatedText() },
    };

    /// <summary>The color of crystals in the world.</summary>
    internal static readonly Color Crystal = "#B06BF2";

    internal static Picture Icon(string name, Color? color = null, float size = 32) =>
        new(name) { Sprite = Assets.Texture("icons/" + name), Size = new(size), Color = color ?? (name == "crystal" ? Crystal : Look.Accent) };

    /// <summary>Highlights elements that are selected or in use.</summary>
    internal static Picture Chosen() => new("Chosen")
    {
        Anchor = Anchor.Fill, Color = Look.Accent.WithAlpha(0.3f), Radius = Look.SmallRadius, BorderWidth = 4, EdgeColor = Look.Accent,
        KeepAspect = false,
    };

    /// <summary>Rotates while something is loading.</summary>
    internal static Picture Spinner(float size, Color? color = null)
    {
        var spinner = Icon("spinner", color, size);
        spinner.Add(new RotateUIElement { RotationSpeed = -180 });
        return spinner;
    }

    /// <summary>A key with its name.</summary>
    /// <param name="ink">Text color of the background. By default, caps are gray for dark windows.</param>
    internal static Panel KeyCap(string name, Color? ink = null) => new(name)
    {
        Look = PanelLook.Inset, Color = ink?.WithAlpha(0.14f) ?? Look.Raised, Padding = new(Look.Medium, Look.Tiny),
        MinWidth = 44, Height = 44,
        Children = { new Label { Text = name, Look = TextLook.Caption, Color = ink ?? Look.Text } },
    };
}
