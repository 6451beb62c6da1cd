using Pavuro.Client.Avatar;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Moves a vehicle on its driver's client, and lets it feel what it runs into. Each kind says how fast it wants to go.</summary>
/// <param name="explosions">Craters that its crashes leave, from the smallest on.</param>
public abstract class VehicleMotorBase(params RuntimeEventType[] explosions) : QBRigidBody
{
    /// <summary>Metres a second. Beyond that forces that go by the square of the speed would throw it to and fro, ever faster.</summary>
    const float MostSpeed = 150;

    readonly ImpactState impactState =
        new(explosion => QBGameControllerBase.GameOrNone?.World.RuntimeEventManager?.SendRuntimeEvent(explosion), explosions);
    readonly QBMovableMotorState movableMotorState = new(QBGameControllerBase.GameOrNone?.Movers);
    SmoothCharacterController smoothController = null!;
    StuckEvaluator stuckEvaluator = null!;
    BounceState bounceState = null!;
    Vector3 velocity;

    public QbCharacterController Controller => smoothController.Controller;

    public override bool Grounded => GroundState.Grounded;

    public override Vector3 Velocity => velocity;

    public override bool IsMovementLocked { get; set; }

    /// <summary>Feels what it runs into.</summary>
    protected QBInteractableBase Interactable { get; set; } = null!;

    /// <summary>How much of a crash it feels.</summary>
    protected virtual float ImpactShare => 1;

    public virtual void Init(SmoothCharacterController smoothController, QBInteractableBase interactable)
    {
        (this.smoothController, Interactable) = (smoothController, interactable);
        stuckEvaluator = new(() => Controller.GetOverlappingObjects());
        bounceState = NewBounceState();
        Controller.OnControllerColliderHit += bounceState.HandleMoveHit;
        Controller.OnControllerColliderHit += impactState.HandleMoveHit;
    }

    /// <summary>In every frame: the visible vehicle follows its body.</summary>
    public void UpdateFunction() => smoothController.SmoothMove();

    public bool IsStuck() => stuckEvaluator.Update();

    /// <summary>One fixed step.</summary>
    public virtual void VehicleUpdateFunction()
    {
        var before = velocity;
        movableMotorState.Move(before, Controller, GroundState, out var movableVelocity);
        var wanted = Vectors.ClampLength(GetVehicleVelocity(before, movableVelocity), MostSpeed);
        Controller.Move(wanted * Time.FixedDelta);
        GroundState.Update(Controller, wanted, 0);
        Follow();
        // Edges lift it over them, and don't throw it into the air.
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

    /// <summary>What the next step is to be.</summary>
    protected abstract Vector3 GetVehicleVelocity(Vector3 velocity, Vector3 movableVelocity);

    protected virtual BounceState NewBounceState() => new(Interactable);

    protected Vector3 ApplyBounceVelocity(Vector3 velocity) => bounceState.ApplyBounceVelocity(velocity);

    /// <summary>It goes on from what its body did in the last step.</summary>
    protected void Follow() => velocity = Controller.Velocity / Time.FixedDelta;

    protected void Turn(float degrees) =>
        Controller.Transform.Rotation = Rotations.AngleAxis(degrees, Vector3.UnitY) * Controller.Transform.Rotation;
}
