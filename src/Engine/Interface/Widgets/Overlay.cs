namespace Pavuro.Engine;

/// <summary>The top of a tree that is to be seen on the screen.</summary>
public sealed class Overlay : Box
{
    readonly Canvas canvas;

    public Overlay(string name) : base(name) => canvas = Add<Canvas>();

    /// <summary>Higher ones lie in front.</summary>
    public int Order
    {
        get => canvas.Order;
        set => canvas.Order = value;
    }
}
