using System.Numerics;

namespace Pavuro.Engine;

/// <summary>The state of a pointer. The same object is reused for each button, so copy the values that you need later.</summary>
public sealed class PointerEvent
{
    /// <summary>The id of the finger, or -1 for the mouse.</summary>
    public int Id { get; init; } = -1;

    public PointerButton Button { get; init; }

    /// <summary>In pixels from the lower left.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The position where the button was pressed.</summary>
    public Vector2 PressPosition { get; set; }

    /// <summary>The movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>The notches scrolled. Up and right are positive.</summary>
    public Vector2 Wheel { get; set; }

    /// <summary>2 for a double click.</summary>
    public int ClickCount { get; set; }

    /// <summary>Whether the pointer has moved far enough since the press to drag. False after the release.</summary>
    public bool IsDragging { get; set; }

    /// <summary>The object under the pointer.</summary>
    public SceneObject? Under { get; set; }

    /// <summary>The object with the component that handles the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The object with the component that handles the drag. For a drop, the object that is dropped.</summary>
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
