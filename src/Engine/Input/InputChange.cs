using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A device event.</summary>
/// <param name="Printed">The letter on the pressed key, if the player's keyboard has a Latin letter there.</param>
/// <param name="Shift">Whether a Shift key was held at that moment. Set when the event takes effect.</param>
/// <param name="Command">The same for the key of shortcuts such as copy and paste.</param>
readonly record struct InputChange(InputChangeKind Kind, Key Key = Key.None, Vector2 Vector = default, string? Text = null, int Id = 0,
    bool Repeat = false, Key Printed = Key.None, bool Shift = false, bool Command = false);

enum InputChangeKind
{
    Press,
    Release,
    Text,
    Move,
    Motion,
    Wheel,
    TouchBegan,
    TouchMoved,
    TouchEnded,
    TouchCanceled,
}
