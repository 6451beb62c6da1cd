namespace Pavuro.Client.Flow;

/// <summary>
/// The root of the screens in play mode. So far a click into the world locks the cursor and Escape frees it; lobby and display are
/// being built here.
/// </summary>
public sealed class DesktopPlayModeController : ModeControllerBase, IPlayModeUI
{
    public bool InLobbyState { get; set; }

    /// <summary>The scene names it.</summary>
    public LockCursorManager3DMode? LockCursorManager { get; set; }

    protected override void OnCreate() => QBGameControllerDesktop.RegisterPlayModeController(this);

    protected override void Update()
    {
        if (LockCursorManager is not { } cursor || !QBGameControllerBase.IsPlaying)
            return;
        if (cursor.CursorLock && Input.WentDown(Key.Escape))
            cursor.CursorLock = false;
        else if (!cursor.CursorLock && Input.WentDown(Key.MouseLeft) && !Interface.IsPointerOver)
            cursor.CursorLock = true;
    }

    protected override void OnDestroy() => QBGameControllerDesktop.UnregisterPlayModeController();
}
