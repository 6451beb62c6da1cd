/*
 * Builds a toggle in the form of a sliding switch with a label. The On side lies at the bottom,
 * the Off side covers it inside a mask, and the knob is in front; ToggleButtonAnimation gets mask,
 * content and knob to move them. The clear image on the row makes its whole area clickable.
 */
using Pavuro.Client.UI;

namespace Pavuro.Content;

/// <summary>For settings that take effect immediately. Clicking the text works, too.</summary>
sealed class Switch : Row
{
    const float Length = 60, Thickness = 32, Edge = 4;

    readonly Toggle toggle;

    internal Switch(string name) : base(name)
    {
        // 32 - 2 * 4 = 24 wide with a radius of 16 - 4 = 12, so it is a circle.
        var knob = new Picture("Knob") { Anchor = Anchor.Left, Position = new(Edge, 0), Size = new(Thickness - 2 * Edge),
            Radius = Thickness / 2 - Edge, Color = Color.White };
        var off = Side("Off", Look.Inset.WithAlpha(1));
        var cover = new Box("Cover") { Anchor = Anchor.Fill, Components = { new Mask() }, Children = { off } };
        var track = new Picture("Track") { Size = new(Length, Thickness), Color = Color.Clear, KeepAspect = false,
            Children = { Side("On", Look.Confirm), cover, knob } };
        Add(new Image { Color = Color.Clear, ReceivesPointer = true });
        toggle = Add(new Toggle { Target = (Image)knob });
        // The knob travels 60 - 32 = 28, from 4 to 32, and again leaves 4 at the right end.
        Add(new ToggleButtonAnimation { Shown = toggle, OffMask = cover.Rect, OffContent = off.Rect, Knob = knob.Rect,
            ToggleButtonMoveAmount = Length - Thickness });
        (Spacing, Align) = (Look.Medium, Align.Left);
        Children.Add(track);
        Children.Add(new Label("Text"));
    }

    internal string Text
    {
        get => Find("Text")!.Get<Text>()!.Value;
        init => ((Label)Find("Text")!).Text = value;
    }

    internal Action<Toggle>? OnChange
    {
        init => toggle.OnChange = value;
    }

    public static implicit operator Toggle(Switch widget) => widget.toggle;

    static Picture Side(string name, Color color) => new(name)
    {
        Anchor = Anchor.Fill, Color = color, Radius = Thickness / 2, BorderWidth = 2, EdgeColor = Look.FaintText, KeepAspect = false,
    };
}
