namespace Pavuro.Engine;

/// <summary>The root of a tree that is displayed on the screen.</summary>
public sealed class Overlay : Box
{
    readonly Canvas canvas;

    public Overlay(string name) : base(name) => canvas = Add<Canvas>();

    /// <summary>Higher values are in front.</summary>
    public int Order
    {
        get => canvas.Order;
        set => canvas.Order = value;
    }
}
