namespace Pavuro.Client.Avatar;

/// <summary>Makes what a body is to do of what the player wants.</summary>
public interface IAvatarInputController : IMotorAPI
{
    /// <summary>Once in every fixed step, before the body moves.</summary>
    /// <param name="moveDirection">x to the right, z forward, as the player sees it.</param>
    /// <param name="velocity">Metres a second.</param>
    /// <param name="inGunMode">The avatar aims: it looks where the player does.</param>
    /// <param name="forceRotateToCamDirection">The same for another reason.</param>
    void HandleInput(Vector3 moveDirection, bool jump, bool didShoot, Vector3 velocity, bool inGunMode, bool forceRotateToCamDirection);
}
