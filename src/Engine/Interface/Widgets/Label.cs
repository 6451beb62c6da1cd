/*
 * Wraps a Text component in a box that fits its content until a size is set. A look is a bundle of
 * initial values: assigning it overwrites size, weight and color, so individual changes must come
 * afterwards.
 */
namespace Pavuro.Engine;

public sealed class Label : Box
{
    readonly Text text;
    TextLook look = TextLook.Body;

    public Label(string name = "Label") : base(name)
    {
        text = Add<Text>();
        FitContent();
        // The field's initializer alone wouldn't reach the text component, but this setter does.
        Look = TextLook.Body;
    }

    public string Text
    {
        get => text.Value;
        set => text.Value = value;
    }

    public TextLook Look
    {
        // Returns the last assigned look, even if TextSize or Color were changed since.
        get => look;
        set
        {
            look = value;
            text.Size = value.Size;
            text.Bold = value.Bold;
            text.Color = value.Color;
        }
    }

    public float TextSize
    {
        get => text.Size;
        set => text.Size = value;
    }

    public Color Color
    {
        get => text.Color;
        set => text.Color = value;
    }

    public Align Align
    {
        get => text.Align;
        set => text.Align = value;
    }

    public bool Wraps
    {
        get => text.Wraps;
        set => text.Wraps = value;
    }

    /// <summary>Displays angle brackets literally. Required for everything that players wrote.</summary>
    public bool Plain
    {
        get => text.Plain;
        set => text.Plain = value;
    }

    /// <summary>Whether the font size adapts to the rectangle, up to the set size.</summary>
    public bool BestFit
    {
        get => text.BestFit;
        // Takes the current size as the limit, so set Look or TextSize first.
        set => (text.BestFit, text.MaxSize) = (value, text.Size);
    }

    public static implicit operator Text(Label label) => label.text;
}
