using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The screens of each mode come with scenes of their own, and report here when they are made and when they go.</summary>
public sealed partial class QBGameControllerDesktop
{
    /// <summary>In edit mode the screens of play wait until the builder tries his world out.</summary>
    public static void RegisterPlayModeController(DesktopPlayModeController controller)
    {
        SessionState.Set<ILockCursorManager?>(controller.LockCursorManager);
        QBGameControllerBase.PlayModeUI = controller;
        if (GameMode == QBGameMode.Play)
            FlowArea.Register(controller);
        else
            (QBGameControllerBase.EditModeUI as ITryOutWorlds)?.RegisterPlayModeController(controller);
    }

    public static void UnregisterPlayModeController() => QBGameControllerBase.PlayModeUI = null;

    public static void RegisterAvaterEditModeController(ModeControllerBase controller) => FlowArea.Register(controller);

    public static void RegisterEditModeController<T>(T controller) where T : ModeControllerBase, ITryOutWorlds
    {
        QBGameControllerBase.EditModeUI = controller;
        FlowArea.Register(controller);
    }

    public static void UnregisterEditModeController()
    {
        QBGameControllerBase.EditModeUI = null;
        FlowArea.Register(null);
    }
}

/// <summary>Screens of edit mode that let the builder play.</summary>
public interface ITryOutWorlds : IEditModeUI
{
    /// <summary>The screens of play wait until he does.</summary>
    void RegisterPlayModeController(DesktopPlayModeController controller);
}
