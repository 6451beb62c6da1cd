namespace Pavuro.Foundation;

public enum KeyState
{
    /// <summary>Released in this frame.</summary>
    Up,

    /// <summary>Pressed in this frame.</summary>
    Down,

    /// <summary>Held.</summary>
    Pressed,

    Size,
}
