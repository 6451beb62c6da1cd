/*
 * Collects held keys on every call, and a fixed step publishes and clears the collection, so a key
 * tapped between two steps still counts in the next one. Direction and Jump are computed from the
 * published keys alone. A frame update empties those, so read both properties right after the call
 * for the fixed step.
 */
namespace Pavuro.Client.Avatars;

/// <summary>Keyboard movement.</summary>
public class InputToPlayerMovementAvatarEdit : IInputToPlayerMovement
{
    readonly RepeatedPress jump = new(PavuroControls.Jump);
    MovementMapFlags frameUpdateMovementMapState, movementMapState;

    /// <summary>Longer than 1 for diagonal movement.</summary>
    public Vector3 Direction => new(
        Part(MovementMapFlags.Right) - Part(MovementMapFlags.Left), 0, Part(MovementMapFlags.Forward) - Part(MovementMapFlags.Back));

    public bool Jump => movementMapState.HasFlag(MovementMapFlags.Jump);

    protected virtual bool IsSilent => QBInputWrapper.IsInGameInputSuppressed;

    public void HandleInputState(bool fromFrameUpdate)
    {
        movementMapState = MovementMapFlags.None;
        if (IsSilent)
        {
            // Keys collected before the input was blocked must not move the avatar afterwards.
            frameUpdateMovementMapState = MovementMapFlags.None;
            return;
        }
        frameUpdateMovementMapState |= Held(PavuroControls.MoveForward, MovementMapFlags.Forward)
            | Held(PavuroControls.MoveBackwards, MovementMapFlags.Back)
            | Held(PavuroControls.MoveLeft, MovementMapFlags.Left)
            | Held(PavuroControls.MoveRight, MovementMapFlags.Right)
            | Held(PavuroControls.Jump, MovementMapFlags.Jump);
        if (fromFrameUpdate)
            return;
        (movementMapState, frameUpdateMovementMapState) = (frameUpdateMovementMapState, MovementMapFlags.None);
        // Jump reads the published keys, so this must follow the swap. A repeated press clears the
        // flag for one step, which separates the two jumps.
        if (!jump.Read(Jump))
            movementMapState &= ~MovementMapFlags.Jump;
    }

    static MovementMapFlags Held(PavuroControls control, MovementMapFlags flag) => QBInputWrapper.GetBooleanControl(control) ? flag : 0;

    float Part(MovementMapFlags flag) => movementMapState.HasFlag(flag) ? 1 : 0;
}
