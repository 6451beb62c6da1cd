/*
 * Selects the class that decodes an event; Undefined makes Create return null.
 */
namespace Pavuro.Model;

public enum RuntimeEventObjectType : byte
{
    Undefined = 0,
    SingleCube = 1,
    Explosion = 2,
}
