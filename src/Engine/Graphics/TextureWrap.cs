/*
 * Decides whether texture coordinates outside 0..1 tile or stick to the edge.
 */
namespace Pavuro.Engine;

public enum TextureWrap
{
    Repeat,
    Clamp,
}
