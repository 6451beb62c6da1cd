using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Whether the player is in the lobby or plays. The cursor decides: locked, by whatever it may be, he plays; free, the lobby lies over
/// the world. Only windows that are opened during play borrow the cursor without ending it.
/// </summary>
public sealed class LobbyStatePlayModeController
{
    readonly ILockCursorManager lockCursorManager;
    readonly UIStack windows;
    readonly SceneObject inGameController, lobbyState, inGameMenu;
    bool isInLobbyState, wantsToEnterPlayState, isCursorLent, shouldOpenLobbyMenu = true;

    /// <param name="inGameController">Seen while he plays.</param>
    /// <param name="lobbyState">Seen the first time.</param>
    /// <param name="inGameMenu">Seen whenever he comes back.</param>
    public LobbyStatePlayModeController(
        ILockCursorManager lockCursorManager, UIStack windows, SceneObject inGameController, SceneObject lobbyState, SceneObject inGameMenu)
    {
        (this.lockCursorManager, this.windows) = (lockCursorManager, windows);
        (this.inGameController, this.lobbyState, this.inGameMenu) = (inGameController, lobbyState, inGameMenu);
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

    /// <summary>The next lobby is like the first.</summary>
    public void EnableLobbyState()
    {
        if (!lobbyState.ActiveSelf)
            shouldOpenLobbyMenu = true;
    }

    public void DisableLobbyState()
    {
        shouldOpenLobbyMenu = false;
        if (!lobbyState.ActiveSelf)
            return;
        lobbyState.SetActive(false);
        inGameMenu.SetActive(true);
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (wantsToEnterPlayState != isInLobbyState)
        {
            LendCursor();
            return;
        }
        isInLobbyState = !wantsToEnterPlayState;
        isCursorLent = false;
        inGameController.SetActive(!isInLobbyState);
        lobbyState.SetActive(isInLobbyState && shouldOpenLobbyMenu);
        inGameMenu.SetActive(isInLobbyState && !shouldOpenLobbyMenu);
        if (isInLobbyState)
            shouldOpenLobbyMenu = false;
        lockCursorManager.CursorLock = !isInLobbyState;
        if (!isInLobbyState)
            ModeControllerBase.LeaveLobby();
    }

    void LendCursor()
    {
        if (isInLobbyState || windows.TakesPointer == isCursorLent)
            return;
        isCursorLent = !isCursorLent;
        lockCursorManager.CursorLockWithoutCallback = !isCursorLent;
    }
}
