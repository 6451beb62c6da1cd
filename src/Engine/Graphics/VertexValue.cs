/*
 * Number formats for `VertexAttribute.Type`, from one to four bytes per component.
 */
namespace Pavuro.Engine;

public enum VertexValue
{
    Byte,
    SignedByte,
    UShort,
    Short,
    UInt,
    Half,
    Float,
}
