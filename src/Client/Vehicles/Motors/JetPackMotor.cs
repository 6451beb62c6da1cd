using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// The motor of a jetpack and its wearer, who share one body. After the wearer has left, the jetpack whirls around on its own.
/// </summary>
public sealed class JetPackMotor()
    : VehicleMotorBase(RuntimeEventType.AvatarImpact25, RuntimeEventType.AvatarImpact50, RuntimeEventType.AvatarImpact75)
{
    /// <summary>Upward speed in meters per second at which the thrust reaches 0.</summary>
    const float MaxRiseSpeed = MovementSpeeds.Rising;

    const float RunSpeed = MovementSpeeds.Jetting, SpeedSmoothing = 10, AirFriction = 0.43f * 0.43f;

    /// <summary>Without a wearer: additional thrust, forward speed in meters per second, and rotation in degrees per second.</summary>
    const float LeaveModeThrust = 1000, LeaveModeForward = 4.5f, LeaveModeMinTurn = 100, LeaveModeMaxTurn = 400;

    float speed, thrustStrength;

    /// <summary>Horizontal, with length 1 or 0.</summary>
    public Vector3 InputMoveDirection { get; set; }

    public bool Thrust { get; set; }

    public bool IsUnderWater { get; private set; }

    bool LeaveMode { get; set; }

    /// <param name="wearer">Takes the damage from collisions.</param>
    public void Init(QBInteractableBase wearer, SmoothCharacterController smoothController, HashSet<int> own, JetPackParameters parameters)
    {
        Init(smoothController, wearer);
        (thrustStrength, Density) = (parameters.ThrustStrength, parameters.Density);
        Controller.IgnoreWoIds = own;
    }

    /// <summary>Called when the wearer leaves. From then on, the jetpack takes the damage itself.</summary>
    public void Leave(VehicleInteractable jetPack) => (Interactable, LeaveMode) = (jetPack, true);

    /// <param name="rotation">Null keeps the current rotation.</param>
    public void FixedUpdateFunction(Quaternion? rotation)
    {
        IsUnderWater = QBGameControllerBase.WaterPlaneManager.OrNull()?.ComputeAvatarWaterProximity(Controller.Transform.Position) > 0.5f;
        if (IsMovementLocked)
            return;
        if (rotation is { } heading)
            Controller.Transform.Rotation = heading;
        VehicleUpdateFunction();
    }

    /// <summary>Called after each step in which the wearer has walked and moved the shared body.</summary>
    /// <param name="ground">The ground below the wearer.</param>
    public void Walk(QBGroundState ground)
    {
        Follow();
        GroundState.Follow(ground);
        // The wearer's own motor bounces. The jetpack must not repeat that at its next start.
        ApplyBounceVelocity(default);
    }

    protected override Vector3 GetVehicleVelocity(Vector3 velocity, Vector3 movableVelocity)
    {
        var before = velocity;
        velocity -= velocity * (AirFriction * Time.FixedDelta);
        var desired = GetDesiredHorizontalVelocity();
        if (Grounded && !Thrust)
            desired = AdjustGroundVelocityToNormal(desired, GroundState.GroundNormal);
        velocity += (desired - velocity) * (Time.FixedDelta / TunedStep * AirFriction);
        if (!Grounded)
            velocity = ApplyGravity(velocity, before, Interactable);
        velocity = ApplyBounceVelocity(velocity);
        if (Thrust)
            velocity = ApplyThrust(velocity, movableVelocity);
        velocity = GetImpulse(velocity, Interactable);
        return VelocityDamping(velocity, Interactable);
    }

    Vector3 ApplyThrust(Vector3 velocity, Vector3 movableVelocity)
    {
        float share = (MaxRiseSpeed - Math.Clamp(Velocity.Y, 0, MaxRiseSpeed)) / MaxRiseSpeed;
        AddImpulse(Vector3.UnitY * ((thrustStrength + (LeaveMode ? LeaveModeThrust : 0)) * share * Time.FixedDelta),
            suspendImpactDamage: false);
        if (!LeaveMode)
            return Grounded ? velocity + movableVelocity : velocity;
        Turn(Numbers.Lerp(LeaveModeMinTurn, LeaveModeMaxTurn, Random.Shared.NextSingle()) * Time.FixedDelta);
        return velocity + Controller.Transform.Forward * (Random.Shared.NextSingle() * LeaveModeForward);
    }

    Vector3 GetDesiredHorizontalVelocity()
    {
        float maxSpeed = Interactable.HandleModifierEffect(AvatarModifierEffect.Speed, RunSpeed);
        speed = InputMoveDirection == Vector3.Zero ? 0 : Numbers.Lerp(speed, maxSpeed, SpeedSmoothing * Time.FixedDelta);
        return InputMoveDirection * speed;
    }
}

/// <summary>The strength and limits of a jetpack type.</summary>
public sealed class JetPackParameters : Component
{
    /// <summary>Factor for the gravity that affects the wearer.</summary>
    public float Density { get; set; } = 1;

    public float ThrustStrength { get; set; } = 1500;

    /// <summary>Seconds of thrust until the jetpack overheats.</summary>
    public float ThrustTimeOverheatThreshold { get; set; } = 3;

    /// <summary>Seconds of thrust that are recovered per second without thrust.</summary>
    public float CoolDownFactor { get; set; } = 0.5f;

    // Limits for builders who change the jetpack's cubes.

    public IntVector LowerCubeConstraint { get; set; } = new(-3, -3, -2);

    public IntVector UpperCubeConstraint { get; set; } = new(3, 3, 2);

    public int MinNumberOfCubes { get; set; } = 5;
}
