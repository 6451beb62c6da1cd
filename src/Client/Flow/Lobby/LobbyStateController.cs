using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The lobby, where everything begins: the player stands in the world and waits to be led.</summary>
public sealed class LobbyStateController : LobbyFlowMenu
{
    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.LobbyState;

    // Menus that lay over it have left their own view.
    protected override void OnEnable() => MainCameraManager.Instance.OrNone()?.CamMaskMode = CameraMaskMode;

    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}

/// <summary>Leads back to the lobby.</summary>
public sealed class EnterLobbyState : Component
{
    public void LobbyState() => QBGameControllerBase.PlayModeUI!.InLobbyState = true;
}
