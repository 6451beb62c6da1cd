using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Moves a body with the platform it stands on. Platforms have already moved when a motor starts its step.</summary>
public sealed class QBMovableMotorState(Movers? movers)
{
    /// <summary>
    /// Moves the body out of objects that have moved into it, and carries it along. Returns true on steep ground, which can't carry it.
    /// </summary>
    /// <param name="velocity">Velocity of the body relative to the platform.</param>
    /// <param name="movableVelocity">Velocity of the platform at the body's position in meters per second. Jumps start with it.</param>
    public bool Move(Vector3 velocity, QbCharacterController controller, QBGroundState groundState, out Vector3 movableVelocity)
    {
        movableVelocity = Vector3.Zero;
        if (movers is not { ByCubeModel.Count: > 0 })
            return groundState.IsSteep;
        // Uses the ground of the last step, because a fast lift may have moved away from the feet since.
        if (groundState.Grounded && velocity.Y < QBGroundState.Leaving && !groundState.IsSteep
            && movers.ByCubeModel.TryGetValue(groundState.WoId, out var mover))
        {
            var way = mover.GetVel(controller.Transform.Position);
            if (way.Length() > controller.Height)
            {
                // After a stall, the platform has jumped to its current position, and would block the body on the way there.
                controller.Transform.Position += way;
            }
            else
            {
                controller.Move(way, sendCollisionData: false);
                movableVelocity = way / Time.FixedDelta;
                // Gravity also acts during this step.
                if (movableVelocity.Y > 0)
                    movableVelocity.Y -= QBPhysics.Gravity * Time.FixedDelta;
            }
        }
        controller.PushOut();
        return groundState.IsSteep;
    }
}
