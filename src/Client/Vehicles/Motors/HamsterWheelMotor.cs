/*
 * Computes the ball's velocity for each physics step from the previous one. GetVehicleVelocity
 * applies rolling loss, steering and drive, then buoyancy or gravity, and finally bounces, jumps
 * and impulses. Two values outlast a step: speed, which ramps up while a key is held, and
 * jumpState, which Init connects to collisions and ground changes so that ApplyJumping can use
 * them.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;

namespace Pavuro.Client.Vehicles;

/// <summary>The motor of a ball: slow to accelerate and to stop. It turns to where its driver looks.</summary>
public sealed class HamsterWheelMotor : SimpleVehicleMotorBase
{
    /// <summary>In meters per second.</summary>
    const float MaxSpeed = MovementSpeeds.Rolling, MinSpeed = -10;

    const float AccelerationSpeed = 48, AngularSpeed = 1.4f, RecalibrateCameraFactor = 1.05f;

    /// <summary>Fraction of the velocity that remains after each step.</summary>
    const float Rolling = 0.98f;

    const float BallDensity = 1.5f, JumpButtonTimeLimit = 3;

    readonly JumpState jumpState = new(JumpButtonTimeLimit);
    /// <summary>
    /// Signed strength of the drive, not the ball's actual speed. Kept between steps so that it can
    /// ramp up.
    /// </summary>
    float speed;

    /// <summary>Lower than 1, because the ball is soft.</summary>
    protected override float ImpactShare => 0.5f;

    public override void Init(SmoothCharacterController smoothController, QBInteractableBase interactable)
    {
        base.Init(smoothController, interactable);
        Density = BallDensity;
        Controller.OnControllerColliderHit += jumpState.HandleMoveHit;
        GroundState.OnGroundChange += jumpState.UpdateJumpState;
    }

    protected override BounceState NewBounceState() => new HamsterWheelBounceState(Interactable);

    protected override Vector3 GetVehicleVelocity(Vector3 velocity, Vector3 movableVelocity)
    {
        var before = velocity;
        // Scaled by the step length, so the loss per second hardly depends on the physics rate: 2%
        // at TunedStep, 4% at twice that.
        velocity -= velocity * (1 - Rolling) * (Time.FixedDelta / TunedStep);
        if (HandleInput)
            Steer(AngularSpeed * QBInputWrapper.GetAxisWithoutSensitivity("Horizontal"));
        // Without move input the ball keeps its heading, so the driver can look around freely.
        if (DirectInputMoveMap.X != 0 || DirectInputMoveMap.Z != 0)
            FollowView();
        speed = GetDriveSpeed(DirectInputMoveMap.Z);
        // Speed acts as an acceleration here. On level ground the velocity settles where push and
        // rolling loss cancel out, at speed * TunedStep / (1 - Rolling).
        velocity += Controller.Transform.Forward * (speed * Time.FixedDelta);
        // Gravity applies only when Float reports that the ball isn't floating.
        if (!Float(ref velocity))
            velocity = ApplyGravity(velocity, before, Interactable);
        velocity = ApplyBounceVelocity(velocity);
        velocity = jumpState.ApplyJumping(Interactable, GroundState, Density, 0, Jump, velocity, movableVelocity);
        return GetImpulse(velocity, Interactable);
    }

    float GetDriveSpeed(float forward)
    {
        float change = AccelerationSpeed * Time.FixedDelta;
        if (forward > 0)
            return MathF.Min(speed + change, Interactable.HandleModifierEffect(AvatarModifierEffect.Speed, MaxSpeed));
        // Releasing the key drops the drive to 0 at once, and the ball coasts on its remaining
        // velocity. Reversing instead ramps down through 0: from 20 to -10 takes about 0.6
        // seconds.
        return forward < 0 ? MathF.Max(speed - change, MinSpeed) : 0;
    }

    /// <summary>Turns the ball toward the view. The camera's own rotation decreases by the same angle.</summary>
    void FollowView()
    {
        if (VehicleCamera is not { } camera)
            return;
        // Closes about 2% of the angle per step of 0.02 seconds. The cap of 1 prevents
        // overshooting in long steps.
        float turn = camera.RotationAroundY * MathF.Min(1, Time.FixedDelta * RecalibrateCameraFactor);
        Turn(turn);
        camera.RotationAroundY -= turn;
    }

    /// <summary>The ball itself is bouncy.</summary>
    sealed class HamsterWheelBounceState(QBInteractableBase interactable) : BounceState(interactable)
    {
        const float MinBounceVal = 4.5f;

        protected override float OwnBounciness => 0.6f;

        /// <summary>
        /// At a bounciness of 0.6, impacts up to 7.5 m/s don't bounce.
        /// </summary>
        protected override bool IsHardEnough(float speed, float bounciness) => bounciness * speed > MinBounceVal;
    }
}
