/*
 * Names the states of a control; an unset value is Normal.
 */
namespace Pavuro.Engine;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Disabled,
}
