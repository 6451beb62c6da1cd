namespace Pavuro.Engine;

/// <summary>Children from left to right, on one middle line unless told otherwise.</summary>
public class Row : LineBox
{
    public Row(string name) : base(name, new HorizontalLayout()) => Align = Align.Left;
}

/// <summary>Children from top to bottom.</summary>
public class Column(string name) : LineBox(name, new VerticalLayout());

/// <summary>Takes the room that a row or column has left, and so pushes the others apart.</summary>
public sealed class Spacer : Box
{
    public Spacer() : base("Spacer") => FlexibleWidth = FlexibleHeight = 1;
}
