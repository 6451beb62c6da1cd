namespace Pavuro.Client.Flow;

/// <summary>The root of the screens in play mode. So far they only exist; lobby and display are being built here.</summary>
public sealed class DesktopPlayModeController : ModeControllerBase, IPlayModeUI
{
    public bool InLobbyState { get; set; }

    /// <summary>The scene names it.</summary>
    public LockCursorManager3DMode? LockCursorManager { get; set; }

    protected override void OnCreate()
    {
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerDesktop.RegisterPlayModeController(this);
    }

    protected override void OnDestroy() => QBGameControllerDesktop.UnregisterPlayModeController();
}
