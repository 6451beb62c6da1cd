using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Arranges children in cells of the same size, row by row from the upper left.</summary>
public sealed class GridLayout : Layout
{
    [Setting] Vector2 cellSize = new(100), spacing;
    [Setting] int columns;
    [Setting] bool fillsRows;

    public Vector2 CellSize
    {
        get => cellSize;
        set => Change(ref cellSize, value);
    }

    public Vector2 Spacing
    {
        get => spacing;
        set => Change(ref spacing, value);
    }

    /// <summary>0: as many as the width allows.</summary>
    public int Columns
    {
        get => columns;
        set => Change(ref columns, value);
    }

    /// <summary>Whether the children in an incomplete last row share its whole width.</summary>
    public bool FillsRows
    {
        get => fillsRows;
        set => Change(ref fillsRows, value);
    }

    internal override void Measure(int axis, out float wanted, out float least)
    {
        int count = 0;
        foreach (var child in Transform.children)
            if (Member(child) is not null)
                count++;
        if (axis == 0)
        {
            // Without a number of columns, a grid that fits its content is roughly square.
            wanted = Length(0, columns > 0 ? Math.Min(columns, count) : (int)MathF.Ceiling(MathF.Sqrt(count)));
            least = columns > 0 ? wanted : Length(0, Math.Min(1, count));
        }
        else
        {
            int across = ColumnCount();
            wanted = least = Length(1, (count + across - 1) / across);
        }
    }

    internal override void Arrange(int axis)
    {
        int across = ColumnCount(), count = 0;
        foreach (var child in Transform.children)
            if (Member(child) is not null)
                count++;
        int lines = axis == 0 ? Math.Min(across, count) : (count + across - 1) / across;
        float start = PaddingBefore(axis) + MathF.Max(0, Rect.Size[axis] - Length(axis, lines)) * AlignOf(axis);
        int index = 0;
        foreach (var child in Transform.children)
        {
            if (Member(child) is not { } member)
                continue;
            int line = axis == 0 ? index % across : index / across;
            // Only the last row can have fewer cells than the others.
            int cells = Math.Min(across, count - index / across * across);
            float size = axis == 0 && fillsRows ? (across * (cellSize.X + spacing.X) - cells * spacing.X) / cells : cellSize[axis];
            member.MeasureWidth();
            if (axis == 1)
                member.MeasureHeight();
            member.Place(axis, start + line * (size + spacing[axis]), size);
            index++;
        }
    }

    float Length(int axis, int lines) => PaddingOf(axis) + lines * cellSize[axis] + Math.Max(0, lines - 1) * spacing[axis];

    int ColumnCount()
    {
        if (columns > 0)
            return columns;
        float room = Rect.Width - PaddingOf(0) + spacing.X;
        // A small tolerance, so that a grid that is exactly as wide as its columns has space for all of them.
        return Math.Max(1, (int)(room / MathF.Max(1, cellSize.X + spacing.X) + 0.001f));
    }
}
