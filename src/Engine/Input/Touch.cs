using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A finger on the screen in the current frame. The position is in pixels from the lower left.</summary>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, TouchPhase Phase);

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}
