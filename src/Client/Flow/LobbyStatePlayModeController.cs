namespace Pavuro.Client.Flow;

/// <summary>
/// Whether the player is in the lobby or plays. The cursor decides: locked, by whatever it may be, he plays; free, the lobby lies over
/// the world.
/// </summary>
public sealed class LobbyStatePlayModeController
{
    readonly ILockCursorManager lockCursorManager;
    readonly SceneObject lobby;
    bool isInLobbyState, wantsToEnterPlayState;

    /// <param name="lobby">What lies over the world.</param>
    public LobbyStatePlayModeController(ILockCursorManager lockCursorManager, SceneObject lobby)
    {
        (this.lockCursorManager, this.lobby) = (lockCursorManager, lobby);
        lockCursorManager.OnCursorLockChanged += locked => wantsToEnterPlayState = locked;
    }

    public bool IsInLobbyState
    {
        get => isInLobbyState;
        set
        {
            wantsToEnterPlayState = !value;
            Update();
        }
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (wantsToEnterPlayState != isInLobbyState)
            return;
        isInLobbyState = !wantsToEnterPlayState;
        lobby.SetActive(isInLobbyState);
        lockCursorManager.CursorLock = !isInLobbyState;
    }
}
