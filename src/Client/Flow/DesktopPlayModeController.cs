using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The root of the screens in play mode: so far the lobby. The display during play is being built here.</summary>
public sealed class DesktopPlayModeController : ModeControllerBase, IPlayModeUI
{
    LobbyStatePlayModeController? lobbyState;

    public bool InLobbyState
    {
        get => lobbyState is { IsInLobbyState: true };
        set => lobbyState?.IsInLobbyState = value;
    }

    // The scene names them.

    public LockCursorManager3DMode? LockCursorManager { get; set; }

    /// <summary>The mode's main screen.</summary>
    public SceneObject? PlayModeState { get; set; }

    /// <summary>Lies over the world while the player doesn't play.</summary>
    public SceneObject? Lobby { get; set; }

    public override void Initialize()
    {
        base.Initialize();
        lobbyState = new(LockCursorManager!, UIStack!, Lobby!);
        if (QBGameControllerBase.GameMode == QBGameMode.Play)
            InLobbyState = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        UIStack!.Push(PlayModeState!, UIPushOption.None, null, UIGroupFlags.MainUI);
        QBInputWrapper.SetInputMap(new DesktopPlayMode());
        QBGameControllerDesktop.RegisterPlayModeController(this);
    }

    protected override void Update()
    {
        // A window takes the key for itself.
        if (!QBInputWrapper.IsShortcutKeysSuppressed && QBInputWrapper.GetBooleanControlDown(PavuroControls.LobbyMenu))
            LockCursorManager!.CursorLock = false;
        lobbyState?.Update();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        QBGameControllerDesktop.UnregisterPlayModeController();
    }
}
