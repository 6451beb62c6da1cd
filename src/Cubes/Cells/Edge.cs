namespace Pavuro.Cubes;

/// <summary>The edges of a face, seen from outside; none while the whole face is meant.</summary>
public enum Edge
{
    None,
    Front,
    Back,
    Left,
    Right,
}
