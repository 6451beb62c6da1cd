using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The lobby, where everything begins: the player sees himself before the sky, and nothing of the world yet.</summary>
public sealed class LobbyStateController : LobbyFlowMenu
{
    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.LobbyState;

    /// <summary>Also on other screens that may lie over the world or the sky. Who only pauses goes on seeing the world.</summary>
    internal static void ShowAvatar()
    {
        if (QBGameControllerBase.IsAlive && QBGameControllerBase.GameMode == QBGameMode.Play
            && QBGameControllerBase.LocalPlayerOrNone?.PlayAvatar is null or { CurrentState: AvatarRuntimeState.Hidden })
            MainCameraManager.Instance.OrNone()?.CamMaskMode = MaskMode.AvatarLobbyFocus;
    }

    protected override void OnEnable() => ShowAvatar();

    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}

/// <summary>Leads back to the lobby.</summary>
public sealed class EnterLobbyState : Component
{
    public void LobbyState() => QBGameControllerBase.PlayModeUI!.InLobbyState = true;
}
