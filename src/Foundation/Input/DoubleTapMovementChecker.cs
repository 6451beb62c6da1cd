namespace Pavuro.Foundation;

/// <summary>
/// Detects when the builder presses the same direction twice in quick succession. The double tap lasts as long as that direction, or
/// another one after it, is held.
/// </summary>
public sealed class DoubleTapMovementChecker
{
    const float DoubleTapThreshold = 0.3f;

    static readonly PavuroControls[] movementControls =
        [PavuroControls.EditMoveForward, PavuroControls.EditMoveBackwards, PavuroControls.EditMoveLeft, PavuroControls.EditMoveRight];

    PavuroControls lastMovement = PavuroControls.MoveForward;
    float sinceLastPress = float.PositiveInfinity;

    public bool DoubleTap { get; private set; }

    /// <summary>Call this once per frame.</summary>
    public void FrameUpdate()
    {
        sinceLastPress += Time.RealDelta;
        if (QBInputWrapper.GetBooleanControlDown(lastMovement) && sinceLastPress < DoubleTapThreshold)
        {
            DoubleTap = true;
            sinceLastPress = 0;
        }
        else if (!DoubleTap)
        {
            if (Find(KeyState.Down) is { } pressed)
                (lastMovement, sinceLastPress) = (pressed, 0);
        }
        else if (!QBInputWrapper.GetBooleanControl(lastMovement))
        {
            var held = Find(KeyState.Pressed);
            lastMovement = held ?? lastMovement;
            DoubleTap = held is not null;
        }
    }

    static PavuroControls? Find(KeyState keyState)
    {
        foreach (var control in movementControls)
            if (QBInputWrapper.GetBooleanControl(control, keyState))
                return control;
        return null;
    }
}
