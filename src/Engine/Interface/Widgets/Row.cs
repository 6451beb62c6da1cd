namespace Pavuro.Engine;

/// <summary>Children from left to right, on one middle line unless told otherwise.</summary>
public class Row : LineBox
{
    public Row(string name) : base(name, new HorizontalLayout()) => Align = Align.Left;
}
