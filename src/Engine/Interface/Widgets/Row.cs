namespace Pavuro.Engine;

/// <summary>Arranges children from left to right, by default vertically centered.</summary>
public class Row : LineBox
{
    public Row(string name) : base(name, new HorizontalLayout()) => Align = Align.Left;
}

/// <summary>Arranges children from top to bottom.</summary>
public class Column(string name) : LineBox(name, new VerticalLayout());

/// <summary>Takes the remaining space of a row or column, which pushes the others apart.</summary>
public sealed class Spacer : Box
{
    public Spacer() : base("Spacer") => FlexibleWidth = FlexibleHeight = 1;
}
