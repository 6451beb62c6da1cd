namespace Pavuro.Client.Avatars;

/// <summary>Converts the player's input to the movement of a body.</summary>
public interface IAvatarInputController : IMotorAPI
{
    /// <summary>Called in every fixed step, before the body moves.</summary>
    /// <param name="moveDirection">x to the right, z forward, relative to the view.</param>
    /// <param name="velocity">In meters per second.</param>
    /// <param name="inGunMode">Whether the avatar is aiming, so that it looks in the same direction as the player.</param>
    /// <param name="forceRotateToCamDirection">The same for other reasons.</param>
    void HandleInput(Vector3 moveDirection, bool jump, bool didShoot, Vector3 velocity, bool inGunMode, bool forceRotateToCamDirection);
}
