namespace Pavuro.Engine;

/// <summary>Where contents stand in a room that is larger than they are.</summary>
public enum Align
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Centre,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}
