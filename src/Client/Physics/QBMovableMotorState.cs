namespace Pavuro.Client.Physics;

/// <summary>Takes a body along with what it stands on. Movers have made their step already when a motor makes its own.</summary>
public sealed class QBMovableMotorState(MoveableController? movers)
{
    /// <summary>Frees the body from what has moved into it and carries it along.</summary>
    /// <param name="velocity">Of the body on the mover.</param>
    /// <param name="movableVelocity">Metres a second of the mover at that place; who jumps off takes them with him.</param>
    public void Move(QbCharacterController controller, QBGroundState groundState, Vector3 velocity, out Vector3 movableVelocity)
    {
        movableVelocity = Vector3.Zero;
        if (movers is not { CubeModelMovableMap.Count: > 0 })
            return;
        // Falls of one step: a lift on its way down doesn't get away.
        float reach = QBPhysics.Gravity * Time.FixedDelta * Time.FixedDelta;
        if (groundState.Grounded && velocity.Y < QBGroundState.Leaving
            && groundState.GroundTest(out var ground, controller, velocity, reach)
            && movers.CubeModelMovableMap.TryGetValue(ground.Hit.WoId, out var mover) && !ground.IsTooSteep)
        {
            var way = mover.GetVel(controller.Transform.Position);
            controller.Move(way, sendCollisionData: false);
            movableVelocity = way / Time.FixedDelta;
        }
        controller.PushOut();
    }
}
