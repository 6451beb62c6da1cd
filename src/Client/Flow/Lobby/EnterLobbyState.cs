using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Leads back to the lobby.</summary>
public sealed class EnterLobbyState : Component
{
    public void LobbyState() => QBGameControllerBase.PlayModeUI!.InLobbyState = true;
}
