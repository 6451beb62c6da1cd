/*
 * Numbers a cube's six sides from 0 to 5 in declaration order.
 */
namespace Pavuro.Model;

public enum Face
{
    Top,
    Bottom,
    Front,
    Back,
    Left,
    Right,
}
