/*
 * Tells which device event an InputChange carries, from keys to touches.
 */
namespace Pavuro.Engine;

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
