namespace Pavuro.Engine;

/// <summary>Sticks reach from -1 to 1 (right and up are positive), triggers from 0 to 1.</summary>
public enum GamepadAxis
{
    LeftX,
    LeftY,
    RightX,
    RightY,
    LeftTrigger,
    RightTrigger,
}
