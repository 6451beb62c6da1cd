using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

/// <summary>Keyboard movement in play mode, which the lobby also blocks.</summary>
public sealed class InputToPlayerMovement : InputToPlayerMovementAvatarEdit
{
    protected override bool IsSilent => base.IsSilent || QBGameControllerBase.PlayModeUI is { InLobbyState: true };
}
