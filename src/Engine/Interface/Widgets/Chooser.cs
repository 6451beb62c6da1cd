/*
 * Assembles a drop-down control from a row with a caption and an arrow, on a background that
 * receives the pointer. The Dropdown component holds the options and the selection, and the
 * properties forward to it.
 */
namespace Pavuro.Engine;

/// <summary>Shows the selected text and opens a list of all texts.</summary>
public sealed class Chooser : Row
{
    readonly Dropdown dropdown;

    public Chooser(string name) : base(name)
    {
        // Also turns off fitting to the content, so the control doesn't change its width with the
        // selected text.
        Size = new(280, Look.ControlHeight);
        Padding = new(Look.Normal, Look.Small);
        Align = Align.Left;
        // Takes the remaining width, which pushes the arrow to the right edge.
        var caption = new Label("Caption") { FlexibleWidth = 1, Wraps = false };
        Children.Add(caption);
        Children.Add(new Sign("Arrow", Strokes.ArrowDown) { Color = Look.FaintText });
        Add(new Image { Color = Look.Raised, Radius = Look.Radius, EdgeColor = ButtonLook.Normal.Edge, ReceivesPointer = true });
        dropdown = Add(new Dropdown { Caption = caption });
    }

    public List<string> Options
    {
        get => dropdown.Options;
        set => dropdown.Options = value;
    }

    public int Value
    {
        get => dropdown.Value;
        set => dropdown.Value = value;
    }

    public bool Interactable
    {
        get => dropdown.Interactable;
        set => dropdown.Interactable = value;
    }

    public static implicit operator Dropdown(Chooser widget) => widget.dropdown;
}
