using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Takes a body along with what it stands on. Movers have made their step already when a motor makes its own.</summary>
public sealed class QBMovableMotorState(Movers? movers)
{
    /// <summary>Frees the body from what has moved into it and carries it along. True on steep ground, which carries nobody.</summary>
    /// <param name="velocity">Of the body on the mover.</param>
    /// <param name="movableVelocity">Metres a second of the mover at that place; who jumps off takes them with him.</param>
    public bool Move(Vector3 velocity, QbCharacterController controller, QBGroundState groundState, out Vector3 movableVelocity)
    {
        movableVelocity = Vector3.Zero;
        if (movers is not { ByCubeModel.Count: > 0 })
            return groundState.IsSteep;
        // On what it stood at the end of the last step: by now a fast lift may have left its feet.
        if (groundState.Grounded && velocity.Y < QBGroundState.Leaving && !groundState.IsSteep
            && movers.ByCubeModel.TryGetValue(groundState.WoId, out var mover))
        {
            var way = mover.GetVel(controller.Transform.Position);
            controller.Move(way, sendCollisionData: false);
            movableVelocity = way / Time.FixedDelta;
            // Gravity has its part in the same step.
            if (movableVelocity.Y > 0)
                movableVelocity.Y -= QBPhysics.Gravity * Time.FixedDelta;
        }
        controller.PushOut();
        return groundState.IsSteep;
    }
}
