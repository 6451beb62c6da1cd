/*
 * Holds a set of cube sides in one byte, each bit being 1 shifted left by the side's Face value.
 */
namespace Pavuro.Model;

[Flags]
public enum FaceFlags : byte
{
    Top = 1,
    Bottom = 2,
    Front = 4,
    Back = 8,
    Left = 16,
    Right = 32,
}
