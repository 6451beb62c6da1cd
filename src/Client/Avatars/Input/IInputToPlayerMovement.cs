namespace Pavuro.Client.Avatars;

/// <summary>
/// The player's movement input. Updated every frame and every fixed step. Input from a frame between two fixed steps still reaches the next
/// step.
/// </summary>
public interface IInputToPlayerMovement
{
    /// <summary>x to the right, z forward.</summary>
    Vector3 Direction { get; }

    bool Jump { get; }

    void HandleInputState(bool fromFrameUpdate);
}
