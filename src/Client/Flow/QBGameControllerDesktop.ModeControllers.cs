using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// The screens of each mode are in separate scenes. They register here when they are created, and unregister when they are destroyed.
/// </summary>
public sealed partial class QBGameControllerDesktop
{
    /// <summary>In edit mode, the play screens stay hidden until a playtest.</summary>
    public static void RegisterPlayModeController(DesktopPlayModeController controller)
    {
        SessionState.Set<ILockCursorManager?>(controller.LockCursorManager);
        QBGameControllerBase.PlayModeUI = controller;
        if (GameMode == QBGameMode.Play)
            FlowModule.Register(controller);
        else
            (QBGameControllerBase.EditModeUI as IPlaytestScreens)?.RegisterPlayModeController(controller);
    }

    public static void UnregisterPlayModeController() => QBGameControllerBase.PlayModeUI = null;

    public static void RegisterAvaterEditModeController(ModeControllerBase controller) => FlowModule.Register(controller);

    public static void RegisterEditModeController<T>(T controller) where T : ModeControllerBase, IPlaytestScreens
    {
        QBGameControllerBase.EditModeUI = controller;
        FlowModule.Register(controller);
    }

    public static void UnregisterEditModeController()
    {
        QBGameControllerBase.EditModeUI = null;
        FlowModule.Register(null);
    }
}

/// <summary>Screens of edit mode that support playtests.</summary>
public interface IPlaytestScreens : IEditModeUI
{
    /// <summary>Adds the play screens, which stay hidden until a playtest.</summary>
    void RegisterPlayModeController(DesktopPlayModeController controller);
}
