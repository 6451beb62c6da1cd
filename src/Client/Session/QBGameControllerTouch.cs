namespace Pavuro.Client.Session;

/// <summary>
/// The root object when the game is played with fingers. So far only the way to the touch controls; the rest is being built in this
/// folder.
/// </summary>
public partial class QBGameControllerTouch : QBGameControllerBase
{
    static JoystickControllerStack? joystickControllerStack;

    public static void RegisterJoystickControllerStack(JoystickControllerStack stack) => joystickControllerStack = stack;

    /// <summary>What a vehicle is steered with. Without touch controls on the screen nothing happens.</summary>
    public static void PushJoystick(ControlType type) => joystickControllerStack.OrNone()?.PushJoystick(type);

    public static void PopJoystick() => joystickControllerStack.OrNone()?.Pop();
}
