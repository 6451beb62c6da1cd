/*
 * Selects what is erased and painted before a camera draws objects.
 */
namespace Pavuro.Engine;

public enum CameraClear
{
    Sky,
    Color,
    Depth,
    Nothing,
}
