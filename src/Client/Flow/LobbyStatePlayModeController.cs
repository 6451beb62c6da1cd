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
    readonly SceneObject lobby;
    bool isInLobbyState, wantsToEnterPlayState, isCursorLent;

    /// <param name="lobby">What lies over the world.</param>
    public LobbyStatePlayModeController(ILockCursorManager lockCursorManager, UIStack windows, SceneObject lobby)
    {
        (this.lockCursorManager, this.windows, this.lobby) = (lockCursorManager, windows, lobby);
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
        {
            LendCursor();
            return;
        }
        isInLobbyState = !wantsToEnterPlayState;
        isCursorLent = false;
        lobby.SetActive(isInLobbyState);
        lockCursorManager.CursorLock = !isInLobbyState;
    }

    void LendCursor()
    {
        if (isInLobbyState || windows.TakesPointer == isCursorLent)
            return;
        isCursorLent = !isCursorLent;
        lockCursorManager.CursorLockWithoutCallback = !isCursorLent;
    }
}
