using Pavuro.Client.Avatar;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Vehicles;

/// <summary>Flies a jetpack with its wearer, who are one body. When he has left it, it whirls about by itself.</summary>
public sealed class JetPackMotor()
    : VehicleMotorBase(RuntimeEventType.AvatarImpact25, RuntimeEventType.AvatarImpact50, RuntimeEventType.AvatarImpact75)
{
    /// <summary>Metres a second upwards at which the jets add nothing any more.</summary>
    const float FastestRise = Pace.Rising;

    const float RunSpeed = Pace.Jetting, SpeedSmoothing = 10, AirFriction = 0.43f * 0.43f;

    /// <summary>Without a wearer: more thrust, metres a second forward, and degrees a second.</summary>
    const float LeaveModeThrust = 1000, LeaveModeForward = 4.5f, LeaveModeSlowestTurn = 100, LeaveModeFastestTurn = 400;

    float speed, thrustStrength;

    /// <summary>Level, and 1 long or nothing.</summary>
    public Vector3 InputMoveDirection { get; set; }

    public bool Thrust { get; set; }

    public bool IsUnderWater { get; private set; }

    bool LeaveMode { get; set; }

    /// <param name="wearer">Feels what the two run into.</param>
    public void Init(QBInteractableBase wearer, SmoothCharacterController smoothController, HashSet<int> own, JetPackParameters parameters)
    {
        Init(smoothController, wearer);
        (thrustStrength, Density) = (parameters.ThrustStrength, parameters.Density);
        Controller.IgnoreWoIds = own;
    }

    /// <summary>Nobody wears it any more: now it feels everything itself.</summary>
    public void Leave(VehicleInteractable jetPack) => (Interactable, LeaveMode) = (jetPack, true);

    /// <param name="rotation">None to keep it.</param>
    public void FixedUpdateFunction(Quaternion? rotation)
    {
        IsUnderWater = QBGameControllerBase.WaterPlaneManager.OrNone()?.ComputeAvatarWaterProximity(Controller.Transform.Position) > 0.5f;
        if (IsMovementLocked)
            return;
        if (rotation is { } heading)
            Controller.Transform.Rotation = heading;
        VehicleUpdateFunction();
    }

    /// <summary>The wearer walks, and moves the body of the two.</summary>
    public void Walk() => Follow();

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
        float share = (FastestRise - Math.Clamp(Velocity.Y, 0, FastestRise)) / FastestRise;
        AddImpulse(Vector3.UnitY * ((thrustStrength + (LeaveMode ? LeaveModeThrust : 0)) * share * Time.FixedDelta),
            suspendImpactDamage: false);
        if (!LeaveMode)
            return Grounded ? velocity + movableVelocity : velocity;
        Turn(Numbers.Lerp(LeaveModeSlowestTurn, LeaveModeFastestTurn, Random.Shared.NextSingle()) * Time.FixedDelta);
        return velocity + Controller.Transform.Forward * (Random.Shared.NextSingle() * LeaveModeForward);
    }

    Vector3 GetDesiredHorizontalVelocity()
    {
        float fastest = Interactable.HandleModifierEffect(AvatarModifierEffect.Speed, RunSpeed);
        speed = InputMoveDirection == Vector3.Zero ? 0 : Numbers.Lerp(speed, fastest, SpeedSmoothing * Time.FixedDelta);
        return InputMoveDirection * speed;
    }
}

/// <summary>How strong a kind of jetpack is.</summary>
public sealed class JetPackParameters : Component
{
    /// <summary>How much gravity there is for its wearer.</summary>
    public float Density { get; set; } = 1;

    public float ThrustStrength { get; set; } = 1500;

    /// <summary>Seconds of thrust until it overheats.</summary>
    public float ThrustTimeOverheatThreshold { get; set; } = 3;

    /// <summary>Seconds of thrust that a second of rest makes up for.</summary>
    public float CoolDownFactor { get; set; } = 0.5f;

    // Within which builders may change its cubes.

    public IntVector LowerCubeConstraint { get; set; } = new(-3, -3, -2);

    public IntVector UpperCubeConstraint { get; set; } = new(3, 3, 2);

    public int MinNumberOfCubes { get; set; } = 5;
}
