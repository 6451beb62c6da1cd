using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Moves a ground vehicle on its driver's client, also when he has left it: then it rolls out.</summary>
public abstract class SimpleVehicleMotorBase : QBRigidBody
{
    /// <summary>From where on it floats, as a share of an avatar's height; and where that is measured, seen from the vehicle's middle.</summary>
    const float WaterThreshold = 0.01f, WaterOffset = -0.6f;

    /// <summary>Metres a second, for each second in deep water, and the most.</summary>
    const float Buoyancy = 50, FastestRise = 40;

    /// <summary>Metres a second. Beyond that forces that go by the square of the speed would throw it to and fro, ever faster.</summary>
    const float MostSpeed = 150;

    readonly ImpactState impactState = new(explosion => QBGameControllerBase.Game?.World.RuntimeEventManager?.SendRuntimeEvent(explosion),
        RuntimeEventType.VehicleImpact25, RuntimeEventType.VehicleImpact50, RuntimeEventType.VehicleImpact75);

    readonly QBMovableMotorState movableMotorState = new(QBGameControllerBase.WOCM?.MoveableController);
    SmoothCharacterController smoothController = null!;
    StuckEvaluator stuckEvaluator = null!;
    BounceState bounceState = null!;
    Vector3 velocity;

    public QbCharacterController Controller => smoothController.Controller;

    public override bool Grounded => GroundState.Grounded;

    public override Vector3 Velocity => velocity;

    public override bool IsMovementLocked { get; set; }

    /// <summary>What the driver wants: x to the right, z forward.</summary>
    public Vector3 DirectInputMoveMap { get; set; }

    public bool Jump { get; set; }

    /// <summary>Somebody drives.</summary>
    public bool HandleInput { get; set; }

    /// <summary>By which the driver looks.</summary>
    public IVehicleCamera? VehicleCamera { get; set; }

    protected VehicleInteractable Interactable { get; private set; } = null!;

    /// <summary>How much of a crash the vehicle feels.</summary>
    protected virtual float ImpactShare => 1;

    public virtual void Init(SmoothCharacterController smoothController, VehicleInteractable interactable)
    {
        (this.smoothController, Interactable) = (smoothController, interactable);
        stuckEvaluator = new(() => Controller.GetOverlappingObjects());
        bounceState = NewBounceState();
        Controller.OnControllerColliderHit += interactable.HandleMoveHit;
        Controller.OnControllerColliderHit += bounceState.HandleMoveHit;
        Controller.OnControllerColliderHit += impactState.HandleMoveHit;
    }

    /// <summary>In every frame: the visible vehicle follows its body.</summary>
    public void UpdateFunction() => smoothController.SmoothMove();

    public bool IsStuck() => stuckEvaluator.Update();

    public void OnLocalVehicleLeave() => DirectInputMoveMap = Vector3.Zero;

    /// <summary>One fixed step.</summary>
    public void VehicleUpdateFunction()
    {
        var before = velocity;
        movableMotorState.Move(before, Controller, GroundState, out var movableVelocity);
        var wanted = Vectors.ClampLength(GetVehicleVelocity(before, movableVelocity), MostSpeed);
        Controller.Move(wanted * Time.FixedDelta);
        GroundState.Update(Controller, wanted, 0);
        velocity = Controller.Velocity / Time.FixedDelta;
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

    /// <summary>Water carries it. False where there is none.</summary>
    protected bool Float(ref Vector3 velocity)
    {
        float proximity = QBGameControllerBase.WaterPlaneManager.OrNone()?.ComputeAvatarWaterProximity(Controller.Transform.Position + new Vector3(0, WaterOffset, 0)) ?? 0;
        if (proximity <= WaterThreshold)
            return false;
        velocity.Y += Buoyancy * Time.FixedDelta * proximity;
        velocity.Y = MathF.Min(velocity.Y, FastestRise);
        return true;
    }

    /// <summary>By what the driver's keys or stick say.</summary>
    /// <param name="speed">Radians a second.</param>
    protected void Steer(float speed) => Turn(speed * (180 / MathF.PI) * Time.FixedDelta);

    protected void Turn(float degrees) =>
        Controller.Transform.Rotation = Rotations.AngleAxis(degrees, Vector3.UnitY) * Controller.Transform.Rotation;
}
