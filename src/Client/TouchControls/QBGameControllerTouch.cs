using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.TouchControls;

/// <summary>The root object when the game is played with fingers, or with the mouse as a finger.</summary>
public sealed class QBGameControllerTouch : QBGameControllerBase
{
    public static void RegisterPlayModeController(PlayModeController controller)
    {
        QBGameControllerBase.PlayModeUI = controller;
        FlowArea.Register(controller);
    }

    public static void UnregisterPlayModeController()
    {
        QBGameControllerBase.PlayModeUI = null;
        ResolutionManager.Destroy();
    }

    public static void RegisterJoystickControllerStack(JoystickControllerStack stack) => SessionState.Set(stack);

    /// <summary>What a vehicle is steered with. Without touch controls on the screen nothing happens.</summary>
    public static void PushJoystick(ControlType type) => SessionState.Find<JoystickControllerStack>().OrNone()?.PushJoystick(type);

    public static void PopJoystick() => SessionState.Find<JoystickControllerStack>().OrNone()?.Pop();

    protected override void Start() => InitStandAlone();
}
