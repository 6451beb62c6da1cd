using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.TouchControls;

/// <summary>The root object for touch controls, which can also be used with a mouse.</summary>
public sealed class QBGameControllerTouch : QBGameControllerBase
{
    public static void RegisterPlayModeController(PlayModeController controller)
    {
        QBGameControllerBase.PlayModeUI = controller;
        FlowModule.Register(controller);
    }

    public static void UnregisterPlayModeController()
    {
        QBGameControllerBase.PlayModeUI = null;
        ResolutionManager.Destroy();
    }

    public static void RegisterJoystickControllerStack(JoystickControllerStack stack) => SessionState.Set(stack);

    /// <summary>Selects the controls for a vehicle. Does nothing if there are no touch controls.</summary>
    public static void PushJoystick(ControlType type) => SessionState.Find<JoystickControllerStack>().OrNull()?.PushJoystick(type);

    public static void PopJoystick() => SessionState.Find<JoystickControllerStack>().OrNull()?.Pop();

    protected override void Start() => InitStandAlone();
}
