using System.Numerics;

namespace Pavuro.Engine;

/// <summary>One thing that happened to a device, in the order in which it happened.</summary>
/// <param name="Printed">The letter on a pressed key, where the player's keyboard has one of the Latin alphabet there.</param>
readonly record struct InputChange(InputChangeKind Kind, Key Key = Key.None, Vector2 Vector = default, string? Text = null, int Id = 0,
    bool Repeat = false, Key Printed = Key.None);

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
    TouchCancelled,
}
