using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Vehicles;

/// <summary>Moves what goes over ground and water, also when its driver has left it: then it rolls out.</summary>
public abstract class SimpleVehicleMotorBase()
    : VehicleMotorBase(RuntimeEventType.VehicleImpact25, RuntimeEventType.VehicleImpact50, RuntimeEventType.VehicleImpact75)
{
    /// <summary>
    /// From where on it floats, as a share of an avatar's height; and where that is measured, seen from the vehicle's middle.
    /// </summary>
    const float WaterThreshold = 0.01f, WaterOffset = -0.6f;

    /// <summary>Metres a second, for each second in deep water, and the most.</summary>
    const float Buoyancy = 50, FastestRise = Pace.Rising;

    /// <summary>What the driver wants: x to the right, z forward.</summary>
    public Vector3 DirectInputMoveMap { get; set; }

    public bool Jump { get; set; }

    /// <summary>Somebody drives.</summary>
    public bool HandleInput { get; set; }

    /// <summary>By which the driver looks.</summary>
    public IVehicleCamera? VehicleCamera { get; set; }

    public override void Init(SmoothCharacterController smoothController, QBInteractableBase interactable)
    {
        // What the ground does to it counts already in the same touch.
        if (interactable is IMoveHitHandler handler)
            smoothController.Controller.OnControllerColliderHit += handler.HandleMoveHit;
        base.Init(smoothController, interactable);
    }

    public void OnLocalVehicleLeave() => DirectInputMoveMap = Vector3.Zero;

    /// <summary>Water carries it. False where there is none.</summary>
    protected bool Float(ref Vector3 velocity)
    {
        float proximity = QBGameControllerBase.WaterPlaneManager.OrNone()
            ?.ComputeAvatarWaterProximity(Controller.Transform.Position + new Vector3(0, WaterOffset, 0)) ?? 0;
        if (proximity <= WaterThreshold)
            return false;
        velocity.Y += Buoyancy * Time.FixedDelta * proximity;
        velocity.Y = MathF.Min(velocity.Y, FastestRise);
        return true;
    }

    /// <summary>By what the driver's keys or stick say.</summary>
    /// <param name="speed">Radians a second.</param>
    protected void Steer(float speed) => Turn(speed * (180 / MathF.PI) * Time.FixedDelta);
}
