/*
 * Builds a row from a small box with a tick and a label beside it, and makes the whole row one
 * toggle. The constructor creates all parts once. Afterwards the properties only forward to the
 * label and the toggle, which hold the state.
 */
namespace Pavuro.Engine;

/// <summary>A check box with a text.</summary>
public sealed class CheckBox : Row
{
    const float BoxSize = 32;

    readonly Toggle toggle;
    readonly Label label;

    public CheckBox(string name) : base(name)
    {
        // Anchor must precede Margins, because starting to stretch resets the size difference.
        // Margins of 4 then leave the tick 32 - 4 - 4 = 24 units.
        var mark = new Picture("Mark")
        {
            Anchor = Anchor.Fill, Color = Look.Accent, Radius = Look.SmallRadius,
            Children = { new Sign("Tick", Strokes.Tick) { Anchor = Anchor.Fill, Margins = Look.Tiny, Color = Look.OnAccent,
                Thickness = 4 } },
        };
        var box = new Picture("Box") { Size = new(BoxSize), Color = Look.Inset, Radius = Look.SmallRadius, BorderWidth = 2,
            EdgeColor = Look.FaintText, Children = { mark } };
        label = new("Text");
        // The row itself receives clicks, so the text can be clicked, too.
        Add(new Image { Color = Color.Clear, ReceivesPointer = true });
        // Gets the visible box's image, not the row's transparent one.
        toggle = Add(new Toggle { Target = (Image)box, Mark = mark });
        Spacing = Look.Medium;
        Align = Align.Left;
        Children.Add(box);
        Children.Add(label);
        mark.ActiveSelf = false;
    }

    public string Text
    {
        get => label.Text;
        set => label.Text = value;
    }

    public bool Value
    {
        get => toggle.Value;
        set => toggle.Value = value;
    }

    public bool Interactable
    {
        get => toggle.Interactable;
        set => toggle.Interactable = value;
    }

    public static implicit operator Toggle(CheckBox widget) => widget.toggle;
}
