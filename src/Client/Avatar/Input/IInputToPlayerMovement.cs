namespace Pavuro.Client.Avatar;

/// <summary>
/// Where the player wants to go. Asked in every frame and in every fixed step; what was pressed in a frame between two fixed steps
/// still reaches the next one.
/// </summary>
public interface IInputToPlayerMovement
{
    /// <summary>x to the right, z forward.</summary>
    Vector3 Direction { get; }

    bool Jump { get; }

    void HandleInputState(bool fromFrameUpdate);
}
