using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Arranges children in cells of the same size.</summary>
public sealed class Grid : Box
{
    readonly GridLayout layout;

    public Grid(string name) : base(name)
    {
        layout = Add<GridLayout>();
        FitContent();
    }

    public Vector2 CellSize
    {
        get => layout.CellSize;
        set => layout.CellSize = value;
    }

    public Vector2 Spacing
    {
        get => layout.Spacing;
        set => layout.Spacing = value;
    }

    /// <summary>0: as many as the width allows.</summary>
    public int Columns
    {
        get => layout.Columns;
        set => layout.Columns = value;
    }

    /// <summary>Whether the children in an incomplete last row share its whole width.</summary>
    public bool FillsRows
    {
        get => layout.FillsRows;
        set => layout.FillsRows = value;
    }
}
