using Pavuro.Client.Editor;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The screens of each mode come with scenes of their own, and report here when they are made and when they go.</summary>
public sealed partial class QBGameControllerDesktop
{
    /// <summary>In edit mode the screens of play wait until the builder tries his world out.</summary>
    public static void RegisterPlayModeController(DesktopPlayModeController controller)
    {
        LockCursorManager = controller.LockCursorManager;
        QBGameControllerBase.PlayModeUI = controller;
        if (GameMode == QBGameMode.Play)
            FlowArea.Register(controller);
        else
            (EditModeUI as DesktopEditModeController).OrNone()?.RegisterPlayModeController(controller);
    }

    public static void UnregisterPlayModeController() => QBGameControllerBase.PlayModeUI = null;

    public static void RegisterAvaterEditModeController(DesktopAvatarEditModeController controller) => FlowArea.Register(controller);

    public static void RegisterEditModeController(DesktopEditModeController controller)
    {
        EditModeUI = controller;
        FlowArea.Register(controller);
    }

    public static void UnregisterEditModeController()
    {
        EditModeUI = null;
        FlowArea.Register(null);
    }
}
