using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Decides whether the player is in the lobby or playing. This depends on the cursor: when it is locked, for any reason, the player plays;
/// when it is released, the lobby covers the world. Windows that open during play only borrow the cursor.
/// </summary>
public sealed class LobbyStatePlayModeController
{
    readonly ILockCursorManager lockCursorManager;
    readonly UIStack windows;
    readonly SceneObject inGameController, lobbyState, inGameMenu;
    bool isInLobbyState, wantsToEnterPlayState, isCursorLent, shouldOpenLobbyMenu = true;

    /// <param name="inGameController">Shown during play.</param>
    /// <param name="lobbyState">Shown the first time.</param>
    /// <param name="inGameMenu">Shown every time after that.</param>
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

    /// <summary>Shows the first lobby again the next time.</summary>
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

    /// <summary>Called every frame.</summary>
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
