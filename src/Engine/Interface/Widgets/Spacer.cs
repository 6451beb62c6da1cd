namespace Pavuro.Engine;

/// <summary>Takes the room that a row or column has left, and so pushes the others apart.</summary>
public sealed class Spacer : Box
{
    public Spacer() : base("Spacer") => FlexibleWidth = FlexibleHeight = 1;
}
