using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// The lobby, where every session begins. The player's avatar is shown in front of the sky, and the world is still hidden.
/// </summary>
public sealed class LobbyStateController : LobbyFlowMenu
{
    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.LobbyState;

    /// <summary>Also used by other screens above the world or the sky. If the game is only paused, the world stays visible.</summary>
    internal static void ShowAvatar()
    {
        if (QBGameControllerBase.IsAlive && QBGameControllerBase.GameMode == QBGameMode.Play
            && QBGameControllerBase.LocalPlayerOrNull?.PlayAvatar is null or { CurrentState: AvatarRuntimeState.Hidden })
            MainCameraManager.Instance.OrNull()?.CamMaskMode = MaskMode.AvatarLobbyFocus;
    }

    protected override void OnEnable() => ShowAvatar();

    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}

/// <summary>Returns to the lobby.</summary>
public sealed class EnterLobbyState : Component
{
    public void LobbyState() => QBGameControllerBase.PlayModeUI!.InLobbyState = true;
}
