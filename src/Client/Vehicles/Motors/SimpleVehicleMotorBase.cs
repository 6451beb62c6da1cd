using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Vehicles;

/// <summary>Moves vehicles over ground and water. They roll to a stop after their driver has left.</summary>
public abstract class SimpleVehicleMotorBase()
    : VehicleMotorBase(RuntimeEventType.VehicleImpact25, RuntimeEventType.VehicleImpact50, RuntimeEventType.VehicleImpact75)
{
    /// <summary>
    /// Minimum depth at which the vehicle floats, as a fraction of an avatar's height, and the height where it is measured, relative to the
    /// vehicle's center.
    /// </summary>
    const float WaterThreshold = 0.01f, WaterOffset = -0.6f;

    /// <summary>In meters per second: the gain for each second in deep water, and the limit.</summary>
    const float Buoyancy = 50, MaxRiseSpeed = MovementSpeeds.Rising;

    /// <summary>The driver's input: x to the right, z forward.</summary>
    public Vector3 DirectInputMoveMap { get; set; }

    public bool Jump { get; set; }

    /// <summary>Whether the vehicle has a driver.</summary>
    public bool HandleInput { get; set; }

    /// <summary>The camera of the driver.</summary>
    public IVehicleCamera? VehicleCamera { get; set; }

    public override void Init(SmoothCharacterController smoothController, QBInteractableBase interactable)
    {
        // Register this first, so that effects of the ground already apply to the same contact.
        if (interactable is IMoveHitHandler handler)
            smoothController.Controller.OnControllerColliderHit += handler.HandleMoveHit;
        base.Init(smoothController, interactable);
    }

    /// <summary>Releases all controls. Otherwise a ball would jump on by itself.</summary>
    public void OnLocalVehicleLeave() => (DirectInputMoveMap, Jump) = (Vector3.Zero, false);

    /// <summary>Applies buoyancy. Returns false if there is no water.</summary>
    protected bool Float(ref Vector3 velocity)
    {
        float proximity = QBGameControllerBase.WaterPlaneManager.OrNull()
            ?.ComputeAvatarWaterProximity(Controller.Transform.Position + new Vector3(0, WaterOffset, 0)) ?? 0;
        if (proximity <= WaterThreshold)
            return false;
        velocity.Y += Buoyancy * Time.FixedDelta * proximity;
        velocity.Y = MathF.Min(velocity.Y, MaxRiseSpeed);
        return true;
    }

    /// <summary>Turns according to the driver's keys or stick.</summary>
    /// <param name="speed">In radians per second.</param>
    protected void Steer(float speed) => Turn(speed * (180 / MathF.PI) * Time.FixedDelta);
}
