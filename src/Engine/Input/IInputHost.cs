using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Functions that <see cref="Input"/> needs from the window. Without a window, the input works with simulated events.</summary>
public interface IInputHost
{
    string Clipboard { get; set; }

    void ShowCursor(bool visible);

    /// <summary>The letter or symbol that a key produces on the player's keyboard, or null for other keys.</summary>
    string? PrintedOn(Key key);

    /// <summary>
    /// While captured, the pointer stays inside the window and reports unlimited movements through <see cref="Input.FeedMotion"/>. When it
    /// is released, it moves to <paramref name="position"/>.
    /// </summary>
    void CapturePointer(bool captured, Vector2 position);

    /// <summary>
    /// Turns text input on or off. Input methods show unfinished words and their list at <paramref name="caret"/>, so this is called again
    /// whenever it has moved.
    /// </summary>
    void SetTextInput(bool on, Vector2 caret);
}
