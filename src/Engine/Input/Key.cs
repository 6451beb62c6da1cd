namespace Pavuro.Engine;

/// <summary>
/// Keys by their position on a US keyboard, and the buttons of mouse and gamepad. The values of keyboard keys are USB usage codes, which
/// the window's events also use.
/// </summary>
public enum Key
{
    None = 0,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Return = 40, Escape, Backspace, Tab, Space, Minus, Equals, LeftBracket, RightBracket, Backslash, IsoHash, Semicolon, Quote, Backquote,
    Comma, Period, Slash, CapsLock,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    PrintScreen = 70, ScrollLock, Pause, Insert, Home, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    NumLock = 83, KeypadDivide, KeypadMultiply, KeypadMinus, KeypadPlus, KeypadEnter,
    Keypad1 = 89, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9, Keypad0, KeypadPeriod,
    IsoBackslash = 100, Menu = 101,
    LeftControl = 224, LeftShift, LeftAlt, LeftSystem, RightControl, RightShift, RightAlt, RightSystem,

    MouseLeft = 512, MouseRight, MouseMiddle, MouseBack, MouseForward,

    GamepadSouth = 528, GamepadEast, GamepadWest, GamepadNorth, GamepadBack, GamepadGuide, GamepadStart,
    GamepadLeftStick, GamepadRightStick, GamepadLeftShoulder, GamepadRightShoulder, GamepadUp, GamepadDown, GamepadLeft, GamepadRight,
}

/// <summary>Sticks range from -1 to 1 (right and up are positive), triggers from 0 to 1.</summary>
public enum GamepadAxis
{
    LeftX,
    LeftY,
    RightX,
    RightY,
    LeftTrigger,
    RightTrigger,
}
