using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Moves a vehicle on its driver's client, and applies collisions. Subclasses compute the desired velocity.</summary>
/// <param name="explosions">Craters left by crashes, the smallest first.</param>
public abstract class VehicleMotorBase(params RuntimeEventType[] explosions) : QBRigidBody
{
    /// <summary>
    /// In meters per second. At higher speeds, forces that grow with the square of the speed would make the vehicle oscillate and
    /// accelerate.
    /// </summary>
    const float MaxSpeed = 150;

    readonly ImpactState impactState =
        new(explosion => QBGameControllerBase.GameOrNull?.World.RuntimeEventManager?.SendRuntimeEvent(explosion), explosions);
    readonly QBMovableMotorState movableMotorState = new(QBGameControllerBase.GameOrNull?.Movers);
    SmoothCharacterController smoothController = null!;
    StuckEvaluator stuckEvaluator = null!;
    BounceState bounceState = null!;
    Vector3 velocity;

    public QbCharacterController Controller => smoothController.Controller;

    public override bool Grounded => GroundState.Grounded;

    public override Vector3 Velocity => velocity;

    public override bool IsMovementLocked { get; set; }

    /// <summary>Takes the damage from collisions.</summary>
    protected QBInteractableBase Interactable { get; set; } = null!;

    /// <summary>Fraction of a crash's force that causes damage.</summary>
    protected virtual float ImpactShare => 1;

    public virtual void Init(SmoothCharacterController smoothController, QBInteractableBase interactable)
    {
        (this.smoothController, Interactable) = (smoothController, interactable);
        stuckEvaluator = new(() => Controller.GetOverlappingObjects());
        bounceState = NewBounceState();
        Controller.OnControllerColliderHit += bounceState.HandleMoveHit;
        Controller.OnControllerColliderHit += impactState.HandleMoveHit;
    }

    /// <summary>Moves the visible vehicle to its body. Call this every frame.</summary>
    public void UpdateFunction() => smoothController.SmoothMove();

    public bool IsStuck() => stuckEvaluator.Update();

    /// <summary>Runs one fixed step.</summary>
    public virtual void VehicleUpdateFunction()
    {
        smoothController.FollowStep();
        var before = velocity;
        movableMotorState.Move(before, Controller, GroundState, out var movableVelocity);
        var wanted = Vectors.ClampLength(GetVehicleVelocity(before, movableVelocity), MaxSpeed);
        Controller.Move(wanted * Time.FixedDelta);
        GroundState.Update(Controller, wanted, 0);
        Follow();
        // Edges lift the vehicle over them, but must not throw it into the air.
        if (Controller.SteppedUp)
            velocity.Y = MathF.Min(MathF.Max(0, wanted.Y), velocity.Y);
        float damage = impactState.UpdateImpactState(velocity * ImpactShare, before * ImpactShare, Interactable);
        if (damage != 0)
            Interactable.TakeDamage(damage, null, PlayerKilledByType.Impact);
    }

    public override void Reset()
    {
        base.Reset();
        impactState.Reset();
        velocity = Vector3.Zero;
        smoothController.Reset();
    }

    public override void SuspendImpactDamage() => impactState.SuspendImpactDamage();

    /// <summary>Computes the velocity for the next step.</summary>
    protected abstract Vector3 GetVehicleVelocity(Vector3 velocity, Vector3 movableVelocity);

    protected virtual BounceState NewBounceState() => new(Interactable);

    protected Vector3 ApplyBounceVelocity(Vector3 velocity) => bounceState.ApplyBounceVelocity(velocity);

    /// <summary>Continues with the actual velocity of the last step.</summary>
    protected void Follow() => velocity = Controller.Velocity / Time.FixedDelta;

    protected void Turn(float degrees) =>
        Controller.Transform.Rotation = Rotations.AngleAxis(degrees, Vector3.UnitY) * Controller.Transform.Rotation;
}
