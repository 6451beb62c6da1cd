using Pavuro.Client.Flow;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>Movement by keys in play, where the lobby stops it too.</summary>
public sealed class InputToPlayerMovement : InputToPlayerMovementAvatarEdit
{
    protected override bool IsSilent => base.IsSilent || QBGameControllerBase.PlayModeUI is { InLobbyState: true };
}
