namespace Pavuro.Engine;

/// <summary>Children from top to bottom.</summary>
public class Column : Box
{
    readonly VerticalLayout layout;

    public Column(string name) : base(name)
    {
        layout = Add<VerticalLayout>();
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

    /// <summary>Makes all children as wide as the column.</summary>
    public bool Stretch
    {
        get => layout.Stretch;
        set => layout.Stretch = value;
    }
}
