namespace Pavuro.Engine;

/// <summary>Children from left to right, on one middle line unless told otherwise.</summary>
public class Row : Box
{
    readonly HorizontalLayout layout;

    public Row(string name) : base(name)
    {
        layout = Add<HorizontalLayout>();
        Align = Align.Left;
        FitContent();
    }

    public float Spacing
    {
        get => layout.Spacing;
        set => layout.Spacing = value;
    }

    public Edges Padding
    {
        get => layout.Padding;
        set => layout.Padding = value;
    }

    public Align Align
    {
        get => layout.Align;
        set => layout.Align = value;
    }

    /// <summary>Makes all children as high as the row.</summary>
    public bool Stretch
    {
        get => layout.Stretch;
        set => layout.Stretch = value;
    }
}
