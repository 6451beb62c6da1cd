namespace Pavuro.Engine;

/// <summary>Arranges its children one after another.</summary>
public abstract class LineBox : Box
{
    readonly LineLayout layout;

    private protected LineBox(string name, LineLayout layout) : base(name)
    {
        this.layout = Add(layout);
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

    /// <summary>Whether all children are as high as the row, or as wide as the column.</summary>
    public bool Stretch
    {
        get => layout.Stretch;
        set => layout.Stretch = value;
    }
}
