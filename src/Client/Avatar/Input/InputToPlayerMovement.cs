using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatar;

/// <summary>Movement by keys in play, where the lobby stops it too.</summary>
public sealed class InputToPlayerMovement : InputToPlayerMovementAvatarEdit
{
    protected override bool IsSilent => base.IsSilent || QBGameControllerBase.PlayModeUI is { InLobbyState: true };
}
