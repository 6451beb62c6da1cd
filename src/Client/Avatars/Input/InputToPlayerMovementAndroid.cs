using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Avatars;

/// <summary>Movement with a stick: the axes "Horizontal" and "Vertical", and the jump button.</summary>
public sealed class InputToPlayerMovementAndroid : IInputToPlayerMovement
{
    readonly RepeatedPress jumpButton = new(PavuroControls.Jump);
    bool jump, jumpFrameUpdate;

    public Vector3 Direction { get; private set; }

    public bool Jump => jump || jumpFrameUpdate;

    public void HandleInputState(bool fromFrameUpdate)
    {
        if (QBInputWrapper.IsInGameInputSuppressed || QBGameControllerBase.PlayModeUI is { InLobbyState: true })
        {
            // Otherwise the avatar would keep running while a menu is open.
            Direction = Vector3.Zero;
            jump = jumpFrameUpdate = false;
            return;
        }
        Direction = new(QBInputWrapper.GetAxisWithoutSensitivity("Horizontal"), 0, QBInputWrapper.GetAxisWithoutSensitivity("Vertical"));
        jumpFrameUpdate |= QBInputWrapper.GetBooleanControl(PavuroControls.Jump);
        if (!fromFrameUpdate)
            (jump, jumpFrameUpdate) = (jumpButton.Read(jumpFrameUpdate), false);
    }
}
