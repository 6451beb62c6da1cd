namespace Pavuro.Engine;

/// <summary>Distances from the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Right, float Top, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }

    public Edges(float horizontal, float vertical) : this(horizontal, horizontal, vertical, vertical) { }

    public static implicit operator Edges(float all) => new(all);
}
