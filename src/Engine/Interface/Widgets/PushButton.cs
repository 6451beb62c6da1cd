/*
 * Combines a background image and a Button component on one row, with a label and an icon that are
 * created on first use. The current look is kept in a field, so that parts created later get the
 * same text color as existing ones. Clicks go through the Button, either to OnClick or to a
 * receiver found by Calls.
 */
namespace Pavuro.Engine;

/// <summary>A button with a text, an icon before it, or both. At least as wide as its content.</summary>
public sealed class PushButton : Row
{
    readonly Button button;
    readonly Image image;
    Label? label;
    Picture? icon;
    ButtonLook look = ButtonLook.Normal;

    public PushButton(string name) : base(name)
    {
        // Engine.Look is the class with the measures. Look alone would mean this button's
        // property.
        image = Add(new Image { ReceivesPointer = true, Radius = Engine.Look.Radius });
        button = Add(new Button { Sink = Engine.Look.ButtonSink });
        Padding = new(Engine.Look.Large, Engine.Look.Small);
        Spacing = Engine.Look.Small;
        Align = Align.Center;
        // Fixes only the height. The width still fits the content.
        Height = Engine.Look.ControlHeight;
        Look = ButtonLook.Normal;
    }

    public string Text
    {
        get => label?.Text ?? "";
        set
        {
            if (label is null)
                Children.Add(label = new("Text") { Color = look.TextColor, Align = Align.Center, Wraps = false });
            label.Text = value;
        }
    }

    public Sprite? Icon
    {
        get => icon?.Sprite;
        set
        {
            if (icon is null)
            {
                // Added at the end, then moved to the front, so the icon precedes the text
                // whichever is set first.
                Children.Add(icon = new("Icon") { Size = new(28), Color = look.TextColor });
                icon.SiblingIndex = 0;
            }
            icon.Sprite = value;
        }
    }

    public ButtonLook Look
    {
        get => look;
        set
        {
            look = value;
            image.Color = value.Color;
            image.EdgeColor = value.Edge;
            button.Colors = value.Colors;
            // Records compare by value, so an equal look counts, too.
            button.IsMain = value == ButtonLook.Accent;
            if (label is not null)
                label.Color = value.TextColor;
            if (icon is not null)
                icon.Color = value.TextColor;
        }
    }

    public bool Interactable
    {
        get => button.Interactable;
        set => button.Interactable = value;
    }

    /// <summary>Copies keep it, so it must find other objects through the button. See <see cref="Calls{T}"/>.</summary>
    public Action<Button>? OnClick
    {
        get => button.OnClick;
        set => button.OnClick = value;
    }

    /// <summary>Makes a click call the nearest component of this type above the button.</summary>
    public PushButton Calls<T>(Action<T> action) where T : class
    {
        // Replaces any earlier OnClick. It searches from the clicked button and doesn't capture
        // this widget, so a copy finds the receiver above itself. Without a receiver, the click
        // does nothing.
        button.OnClick = clicked =>
        {
            if (clicked.FindAbove<T>() is { } receiver)
                action(receiver);
        };
        return this;
    }

    public static implicit operator Button(PushButton widget) => widget.button;
}
