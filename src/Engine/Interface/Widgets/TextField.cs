/*
 * Assembles a text input from two labels, a caret and a border, all tied to one InputField
 * component. The constructor nests the caret in the text label and both labels in a masked window,
 * then passes them to the InputField. Placeholder reads and writes its label, MultiLine also
 * adjusts the labels, and the other properties only forward to the component.
 */
namespace Pavuro.Engine;

/// <summary>A text input field.</summary>
public sealed class TextField : Box
{
    readonly InputField input;
    readonly Label output, placeholder;

    public TextField(string name) : base(name)
    {
        Size = new(320, Look.ControlHeight);
        var caret = new Box("Caret") { Anchor = Anchor.Fill };
        output = new("Text") { Anchor = Anchor.Fill, Align = Align.Left, Wraps = false, Children = { caret } };
        placeholder = new("Placeholder") { Anchor = Anchor.Fill, Align = Align.Left, Color = Look.FaintText.WithAlpha(0.7f) };
        // The mask cuts off text that is longer than the field, and the margins keep it clear of
        // the border.
        Children.Add(new Box("Window") { Anchor = Anchor.Fill, Margins = new(Look.Normal, Look.Small), Components = { new Mask() },
            Children = { placeholder, output } });
        Add(new Image { Color = Look.Inset, Radius = Look.SmallRadius, BorderWidth = 2, EdgeColor = Color.White.WithAlpha(0.14f),
            ReceivesPointer = true });
        // Starts disabled and is handed to the InputField as its Frame. The faint border belongs
        // to the background image, which is separate.
        var frame = new Image { Enabled = false, Color = Color.Clear, Radius = Look.SmallRadius, BorderWidth = 2, EdgeColor = Look.Accent };
        Children.Add(new Box("Frame") { Anchor = Anchor.Fill, Components = { frame } });
        input = Add(new InputField { Frame = frame, Output = output, Placeholder = placeholder,
            Colors = new(Color.White, new(1.25f, 1.25f, 1.25f), Color.White, Color.White) });
        // Assigned last, because the caret and the InputField refer to each other.
        input.Caret = caret.Add(new CaretGraphic { Field = input, Color = Look.Accent });
    }

    public string Value
    {
        get => input.Value;
        set => input.Value = value;
    }

    public string Placeholder
    {
        get => placeholder.Text;
        set => placeholder.Text = value;
    }

    public FieldContent Content
    {
        get => input.Content;
        set => input.Content = value;
    }

    /// <inheritdoc cref="InputField.IsNumber"/>
    public bool IsNumber
    {
        get => input.IsNumber;
        set => input.IsNumber = value;
    }

    /// <summary>0: no limit.</summary>
    public int CharacterLimit
    {
        get => input.CharacterLimit;
        set => input.CharacterLimit = value;
    }

    public bool MultiLine
    {
        get => input.MultiLine;
        // A single line is centered vertically and runs on without wrapping, while several lines
        // wrap and start at the top. The placeholder is aligned likewise, so that it sits where
        // the typed text will appear.
        set
        {
            input.MultiLine = output.Wraps = value;
            output.Align = placeholder.Align = value ? Align.TopLeft : Align.Left;
        }
    }

    public bool Interactable
    {
        get => input.Interactable;
        set => input.Interactable = value;
    }

    public static implicit operator InputField(TextField widget) => widget.input;
}
