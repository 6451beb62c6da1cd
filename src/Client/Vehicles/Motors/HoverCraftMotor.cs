namespace Pavuro.Client.Vehicles;

/// <summary>
/// The motor of a hovercraft. It glides over ground and water, turns quickly, but changes direction slowly. It can also hop.
/// </summary>
public sealed class HoverCraftMotor : SimpleVehicleMotorBase
{
    const float ThrustFactor = 15_000, Mass = 330;

    /// <summary>In radians per second.</summary>
    const float AngularSpeed = 3.4f;

    /// <summary>Drag factors for the square of the speed: forward, sideways, upwards and downwards.</summary>
    const float DragCoefficientXZ = -2, HullRotationFactor = 20, DragCoefficientUp = 10, DragCoefficientDown = -50;

    /// <summary>Deceleration at rest in meters per second squared, and the speed at which it is halved.</summary>
    const float FrictionFactor = 10, MagnitudeDivider = 8;

    /// <summary>In degrees per second.</summary>
    const float DriftCorrectionRotation = 10;

    const float JumpForce = 4, VerticalThrustTime = 0.6f, StoppedJumpingTimeOut = 0.3f, RegenerationFactor = 0.6f;
    const float OrdinaryDensity = 1.3f, ThrustingDensity = 0.2f;

    float availableVerticalThrustTime = VerticalThrustTime, stoppedJumpingTime;
    bool wasJumping, isVerticalThrusting;

    /// <summary>Reduces drift by turning the horizontal velocity towards a direction, without changing the speed.</summary>
    public static Vector3 PlatformerDriftCorrection(Vector3 velocity, Vector3 direction) =>
        RotateTowardsAroundY(velocity with { Y = 0 }, direction with { Y = 0 },
            DriftCorrectionRotation * Time.FixedDelta) with { Y = velocity.Y };

    protected override Vector3 GetVehicleVelocity(Vector3 velocity, Vector3 movableVelocity)
    {
        var before = velocity;
        velocity = Drive(velocity);
        if (!Float(ref velocity) && !Grounded)
        {
            Density = isVerticalThrusting ? ThrustingDensity : OrdinaryDensity;
            velocity = ApplyGravity(velocity, before, Interactable);
        }
        velocity = ApplyBounceVelocity(velocity);
        velocity = GetImpulse(velocity, Interactable);
        return VelocityDamping(velocity, Interactable);
    }

    Vector3 Drive(Vector3 velocity)
    {
        velocity = ApplyFriction(velocity);
        if (HandleInput)
            Steer(AngularSpeed * DirectInputMoveMap.X * MathF.Abs(QBInputWrapper.GetAxisWithoutSensitivity("Horizontal")));
        var push = Vector3.Transform(DirectInputMoveMap with { X = 0 }, Controller.Transform.Rotation);
        if (Grounded && push != Vector3.Zero)
            push = AdjustGroundVelocityToNormal(push, GroundState.GroundNormal);
        float thrust = Interactable.HandleModifierEffect(AvatarModifierEffect.Speed, ThrustFactor);
        velocity += (push * thrust + GetDrag(velocity)) * (Time.FixedDelta / Mass);
        return Hop(velocity);
    }

    static Vector3 RotateTowardsAroundY(Vector3 from, Vector3 to, float maxDegrees) =>
        Vector3.Transform(from, Rotations.AngleAxis(Math.Clamp(Vectors.SignedAngle(from, to, Vector3.UnitY), -maxDegrees,
            maxDegrees), Vector3.UnitY));

    static Vector3 ApplyFriction(Vector3 velocity)
    {
        var level = velocity with { Y = 0 };
        float speed = level.Length(), lost = FrictionFactor / (speed / MagnitudeDivider + 1) * Time.FixedDelta;
        return lost >= speed ? new(0, velocity.Y, 0) : velocity - level * (lost / speed);
    }

    Vector3 GetDrag(Vector3 velocity)
    {
        var way = Vectors.Normalize(velocity);
        float square = velocity.LengthSquared();
        float vertical = way.Y * (isVerticalThrusting ? 1 : way.Y > 0 ? DragCoefficientUp : DragCoefficientDown);
        var level = way with { Y = 0 };
        float sideways = MathF.Abs(Vector3.Dot(Controller.Transform.Right, Vectors.Normalize(level)));
        return (new Vector3(0, vertical, 0) + level * (DragCoefficientXZ - sideways * HullRotationFactor)) * square;
    }

    /// <summary>Applies an impulse, followed by a moment of reduced gravity. The time for that recovers between hops.</summary>
    Vector3 Hop(Vector3 velocity)
    {
        isVerticalThrusting = false;
        if (!Jump)
        {
            if (wasJumping)
                stoppedJumpingTime = Time.Now;
            wasJumping = false;
            availableVerticalThrustTime = MathF.Min(VerticalThrustTime, availableVerticalThrustTime + Time.FixedDelta * RegenerationFactor);
            return velocity;
        }
        if (Time.Now - stoppedJumpingTime < StoppedJumpingTimeOut)
            return velocity;
        availableVerticalThrustTime = MathF.Max(0, availableVerticalThrustTime - Time.FixedDelta);
        isVerticalThrusting = availableVerticalThrustTime > 0;
        if (isVerticalThrusting && !wasJumping)
            velocity.Y += JumpForce;
        if (!isVerticalThrusting)
            stoppedJumpingTime = Time.Now;
        wasJumping = isVerticalThrusting;
        return velocity;
    }
}
