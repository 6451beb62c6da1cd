using System.Numerics;

namespace Pavuro.Engine;

/// <summary>What a pointer does. The same object serves a pointer's button again and again: take out what shall be kept.</summary>
public sealed class PointerEvent
{
    /// <summary>Number of the finger; -1 is the mouse.</summary>
    public int Id { get; init; } = -1;

    public PointerButton Button { get; init; }

    /// <summary>In pixels from the lower left.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Where the button went down.</summary>
    public Vector2 PressPosition { get; set; }

    /// <summary>Movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Notches of the wheel; up and right are positive.</summary>
    public Vector2 Wheel { get; set; }

    /// <summary>2 for a double click.</summary>
    public int ClickCount { get; set; }

    /// <summary>Since the first movement that is no tremble, until the release.</summary>
    public bool IsDragging { get; set; }

    /// <summary>What the pointer is over.</summary>
    public SceneObject? Under { get; set; }

    /// <summary>Whose component took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>Whose component takes the drag; for a drop, what is dropped.</summary>
    public SceneObject? Dragged { get; set; }

    internal SceneObject? ClickTarget { get; set; }

    internal double PressTime { get; set; }
}

public enum PointerButton
{
    Left,
    Right,
    Middle,
}
