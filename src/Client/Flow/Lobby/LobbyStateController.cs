using Pavuro.Client.Cameras;

namespace Pavuro.Client.Flow;

/// <summary>The lobby, where everything begins: the player stands in the world and waits to be led.</summary>
public sealed class LobbyStateController : LobbyFlowMenu
{
    public LobbyStateController() => CameraMaskMode = MaskMode.Default;

    public override LobbyFlowMenuType MenuType => LobbyFlowMenuType.LobbyState;

    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}
