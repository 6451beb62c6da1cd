using System.Numerics;

namespace Pavuro.Engine;

/// <summary>What <see cref="Input"/> asks of the window. Without one the input works all the same, from what is fed.</summary>
public interface IInputHost
{
    string Clipboard { get; set; }

    void ShowCursor(bool visible);

    /// <summary>The letter or sign that a key of the player's keyboard writes; null for all others.</summary>
    string? PrintedOn(Key key);

    /// <summary>
    /// While captured the pointer stays inside the window and reports movements without end, through <see cref="Input.FeedMotion"/>.
    /// When it is let go it shall stand at <paramref name="position"/>.
    /// </summary>
    void CapturePointer(bool captured, Vector2 position);

    /// <summary>Turns typing on or off; an input method opens its list near <paramref name="caret"/>.</summary>
    void SetTextInput(bool on, Vector2 caret);
}
