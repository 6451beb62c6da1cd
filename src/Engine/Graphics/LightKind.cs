/*
 * Separates lights with a position from those with only a direction.
 */
namespace Pavuro.Engine;

public enum LightKind
{
    Point,
    Directional,
}
