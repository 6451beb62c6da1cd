/*
 * Connects the play mode's screens to keys and session events. OnCreate pushes the main screen,
 * installs the input map and registers this controller; Initialize then builds the lobby state,
 * which game events and InLobbyState switch on and off. Each frame, Update handles shortcuts
 * first, then updates the lobby state, and finally remembers whether the player was playing, which
 * decides about keys in the next frame.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root of the screens in play mode: the HUD during play, and the lobby and menu above the world otherwise.</summary>
public sealed class DesktopPlayModeController : ModeControllerBase, IAimingUI, ICanvasController, ILeaveEditPlayModeHandler
{
    /// <summary>
    /// Null until Initialize has run.
    /// </summary>
    LobbyStatePlayModeController? lobbyState;
    /// <summary>
    /// The state at the end of the last Update. It starts as false, so the first frame ignores the
    /// menu and respawn keys.
    /// </summary>
    bool wasPlaying;

    /// <summary>Raised when a builder ends a playtest.</summary>
    public event Action? OnLeaveEditPlayMode;

    /// <summary>
    /// Before Initialize, this reads as false and setting it has no effect.
    /// </summary>
    public bool InLobbyState
    {
        get => lobbyState is { IsInLobbyState: true };
        set => lobbyState?.IsInLobbyState = value;
    }

    public required LockCursorManager3DMode LockCursorManager { get; set; }

    /// <summary>The mode's main screen, which contains the others.</summary>
    public required SceneObject PlayModeState { get; set; }

    public required DesktopInGameGUIController InGameController { get; set; }

    /// <summary>Shown before the player starts to play.</summary>
    public required SceneObject LobbyState { get; set; }

    /// <summary>Shown whenever the player pauses.</summary>
    public required SceneObject InGameMenu { get; set; }

    public override void Initialize()
    {
        base.Initialize();
        lobbyState = new(LockCursorManager, UIStack, InGameController.Object, LobbyState, InGameMenu);
        var state = QBGameControllerBase.GameEventManager.GameState;
        state.OnEnableLobbyState += lobbyState.EnableLobbyState;
        state.OnDisableLobbyState += lobbyState.DisableLobbyState;
        // Must follow the creation of the lobby state, or the setter would do nothing. Other game
        // modes don't enter the lobby here.
        if (QBGameControllerBase.GameMode == QBGameMode.Play)
            InLobbyState = true;
    }

    public void ShowEUseIcon(ShowUseOption option, int woId) => InGameController.ShowEUseIcon(option, woId);

    public void HideEUseIcon() => InGameController.HideEUseIcon();

    public IGUICrossHair? CrossHair { get; private set; }

    public void SetPixelPerfect(bool pixelPerfect) => Get<Canvas>()!.PixelPerfect = pixelPerfect;

    public void LeaveEditPlayMode() => OnLeaveEditPlayMode?.Invoke();

    protected override void OnCreate()
    {
        base.OnCreate();
        // Includes inactive objects, so the crosshair is found even while it is hidden. Stays null
        // if there is none.
        CrossHair = Object.GetBelow<IGUICrossHair>(includeInactive: true);
        UIStack.Push(PlayModeState, UIPushOption.None, null, UIGroupFlags.MainUI);
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerDesktop.RegisterPlayModeController(this);
    }

    protected override void Update()
    {
        // Outside the check below, so it also works while a window suppresses the other shortcuts.
        HandleFpsShortcut();
        // Open windows suppress these keys.
        if (!QBInputWrapper.IsShortcutKeysSuppressed)
            HandleShortcuts();
        lobbyState?.Update();
        // Must stay last. If a key closes the menu in frame 10, this still holds false from frame
        // 9, so the same press doesn't release the cursor again.
        wasPlaying = !InLobbyState;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        QBGameControllerDesktop.UnregisterPlayModeController();
    }

    void HandleShortcuts()
    {
        // Ignore the key press that has just closed the menu or a window.
        if (wasPlaying && !BackButtonManager.IsTaken && QBInputWrapper.GetBooleanControlDown(PavuroControls.LobbyMenu))
            LockCursorManager.CursorLock = false;
        if (wasPlaying && QBInputWrapper.GetBooleanControlDown(PavuroControls.Respawn))
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        HandleScreenShortcuts();
        // Only available if there is also an edit mode UI.
        if (QBGameControllerBase.EditModeUI is not null && QBInputWrapper.GetBooleanControlDown(PavuroControls.ToggleLogicRendering))
            QBGameControllerBase.MainCameraManager.IsLogicRendered = !QBGameControllerBase.MainCameraManager.IsLogicRendered;
    }
}
