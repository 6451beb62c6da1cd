using Pavuro.Client.Cameras;

namespace Pavuro.Client.Avatar;

/// <summary>Full speed in every direction. For the editor of figures.</summary>
public class AvatarInputController : IAvatarInputController
{
    /// <summary>Square of the speed below which a body stands still: who shoots then turns, who aims doesn't.</summary>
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

    /// <summary>Where a direction on the screen leads to in the world, on the level.</summary>
    protected static Vector3 SeenBy(Vector3 direction) =>
        direction == Vector3.Zero ? direction : Vectors.Normalize(View.DirectionToWorld(direction) with { Y = 0 });

    /// <summary>
    /// Turns to where the player looks, or to where the avatar goes. Who stands keeps his facing, so that his player can look at him from
    /// all sides.
    /// </summary>
    protected void Turn(Vector3 direction, bool toView)
    {
        if (toView)
            Rotation = Rotations.FromAngles(0, View.Angles.Y, 0);
        else if (direction != Vector3.Zero)
            Rotation = Rotations.Look(direction);
    }
}
