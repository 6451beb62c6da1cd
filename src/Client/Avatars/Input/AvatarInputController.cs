using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatars;

/// <summary>Moves at full speed in every direction. Used by the avatar editor.</summary>
public class AvatarInputController : IAvatarInputController
{
    /// <summary>
    /// Squared speed below which an avatar counts as standing. It then turns to the view when it shoots, but not when it only aims.
    /// </summary>
    protected const float Standing = 0.01f;

    const float Walking = 0.001f;

    public Vector3 Direction { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public bool Jump { get; protected set; }

    protected static Transform View => MainCameraManager.Instance.Transform;

    public virtual void HandleInput(Vector3 moveDirection, bool jump, bool didShoot, Vector3 velocity, bool inGunMode,
        bool forceRotateToCamDirection)
    {
        Direction = SeenBy(moveDirection);
        Jump = jump;
        float speed = velocity.LengthSquared();
        Turn(Direction, didShoot && speed < Standing || (inGunMode || forceRotateToCamDirection) && speed > Walking);
    }

    /// <summary>Converts a direction on the screen to a horizontal direction in the world.</summary>
    protected static Vector3 SeenBy(Vector3 direction) =>
        direction == Vector3.Zero ? direction : Vectors.Normalize(View.DirectionToWorld(direction) with { Y = 0 });

    /// <summary>
    /// Turns to where the player looks or where the avatar goes. A standing avatar doesn't turn, so that the player can look at it from all
    /// sides.
    /// </summary>
    protected void Turn(Vector3 direction, bool toView)
    {
        if (toView)
            Rotation = Rotations.FromAngles(0, View.Angles.Y, 0);
        else if (direction != Vector3.Zero)
            Rotation = Rotations.Look(direction);
    }
}
