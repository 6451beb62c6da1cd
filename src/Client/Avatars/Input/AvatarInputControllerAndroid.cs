/*
 * Pulls the stick's direction towards the view's axes, converts it to world space and turns the
 * body before the tilt scales the speed. Unlike in the base class, aiming turns even a standing
 * avatar.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Moves as fast as the stick is tilted, and snaps to straight directions, because sticks are imprecise.</summary>
public sealed class AvatarInputControllerAndroid : AvatarInputController
{
    static readonly Vector3[] straightWays = [Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitX, -Vector3.UnitZ];

    readonly AvatarInputControllerAndroidSettings settings = TemplatePool.Instance.AvatarInputControllerAndroidSettings;

    public override void HandleInput(Vector3 moveDirection, bool jump, bool didShoot, Vector3 velocity, bool inGunMode,
        bool forceRotateToCamDirection)
    {
        var direction = SeenBy(DirectionBias(moveDirection));
        Turn(direction, inGunMode || forceRotateToCamDirection || didShoot && velocity.LengthSquared() < Standing);
        // The bias discards the stick's length, so it returns here: a tilt of 0.5 gives half
        // speed, and (1, 0, 1) is capped from 1.41 to 1.
        Direction = direction * MathF.Min(1, moveDirection.Length());
        Jump = jump;
    }

    Vector3 DirectionBias(Vector3 direction)
    {
        direction = Vectors.Normalize(direction);
        // Each pull changes the direction that the next way is compared with, so the order
        // matters.
        foreach (var way in straightWays)
        {
            float agreement = Vector3.Dot(way, direction);
            if (agreement > 0)
                direction = Vectors.Normalize(Vector3.Lerp(direction, way, Math.Clamp(settings.DotEvaluator.Evaluate(agreement), 0, 1)));
        }
        return direction;
    }
}
