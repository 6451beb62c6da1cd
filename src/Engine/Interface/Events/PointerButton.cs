/*
 * Tells a pointer's buttons apart; touches count as the left one.
 */
namespace Pavuro.Engine;

public enum PointerButton
{
    /// <summary>
    /// Pointers index their event arrays by these values, so keep the order.
    /// </summary>
    Left,
    Right,
    Middle,
}
