using Pavuro.Client.Physics;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Moves the player's avatar. In every fixed step, it computes a velocity from input, ground, gravity, impulses and bounces, and moves the
/// body as far as there is room. The visible avatar follows smoothly in between.
/// </summary>
public sealed class AvatarMotor : QBRigidBody
{
    /// <summary>The size of the body in meters.</summary>
    public const float Radius = 0.45f, Height = 1.9f;

    const float AirAccelerationDefault = 3;

    /// <summary>In degrees per second.</summary>
    const float TurningSpeed = 900;

    /// <summary>Seconds until the full speed is reached.</summary>
    const float LerpTime = 0.4f;

    /// <summary>Ground with less friction is ice, on which feet still have a little grip.</summary>
    const float IcyFriction = 0.1f, Hold = 0.5f;

    /// <summary>Seconds for which a press of the jump button is remembered until the avatar lands.</summary>
    const float JumpButtonTimeLimit = 0.2f;

    /// <summary>In meters per second. Slower movement is only caused by rounding far from the origin.</summary>
    const float Rest = 0.01f;

    /// <summary>Maximum distance from the ground in meters. Avatars that are higher sink down to it.</summary>
    const float MaxGap = 0.01f;

    /// <summary>Minimum upward normal of the edge while the body is still climbing onto a step.</summary>
    const float StepNormal = 0.8f;

    readonly ImpactState impactState;
    SmoothCharacterController smoothCharacterController = null!;
    QBInteractableBase interactableLocal = null!;
    JumpState jumpState = null!;
    BounceState bounceState = null!;
    WaterState waterState = null!;
    QBMovableMotorState movableMotorState = null!;
    StuckEvaluator stuckEvaluator = null!;
    QBRigidBody? otherMotor;
    MotorSurroundings surroundings = new();
    Vector3 velocityPrevFrame;
    bool isOnStep, isLeaping;
    float walkSpeed = MovementSpeeds.Walking, speedBoostSetting = 1, slowFallVelocityMultiplier = 1, frictionMultiplier = 1, currentLerp;

    public AvatarMotor() => impactState = new(explosion => surroundings.BreakGround?.Invoke(explosion),
        RuntimeEventType.AvatarImpact75, RuntimeEventType.AvatarImpact50, RuntimeEventType.AvatarImpact25);

    /// <inheritdoc cref="JumpState.OnJump"/>
    public event Action? OnJump;

    /// <summary>Raised after each jump off a wall.</summary>
    public event Action? OnWallJump;

    /// <summary>Raised when the body has bounced while the jump button was held.</summary>
    public event Action? OnActiveBounce;

    /// <summary>Factor for the walking speed over the slope of the path in degrees. Negative values lead downward.</summary>
    public Curve SlopeSpeedMultiplier { get; set; } = Curve.Linear((-90, 1), (0, 1), (90, 1));

    public QbCharacterController Controller => smoothCharacterController.Controller;

    public SizeState GetSizeState { get; private set; } = null!;

    public override bool Grounded => GroundState.Grounded;

    /// <summary>Relative to the ground, whose own velocity isn't included.</summary>
    public override Vector3 Velocity => Controller.Velocity / Time.FixedDelta;

    /// <summary>While true, fixed steps have no effect.</summary>
    public override bool IsMovementLocked { get; set; }

    public bool IsJumping => jumpState.Jumping;

    /// <summary>True once after each jump in the air.</summary>
    public bool IsAirJumping => jumpState.AirJumping;

    /// <summary>Depth in the water, from 0 (above) to 1 (below).</summary>
    public float WaterProximity => waterState.Proximity;

    /// <summary>Seconds of oxygen left.</summary>
    public float Oxygen => waterState.Oxygen;

    /// <inheritdoc cref="WaterState.OxygenShare"/>
    public float OxygenShare => waterState.OxygenShare;

    /// <summary>Fraction of the difference between actual and desired velocity that the feet compensate per step.</summary>
    float FrictionCoefficient => MathFunctions.Pow2(
        interactableLocal.HandleModifierEffect(AvatarModifierEffect.Friction,
            GroundState.GroundMaterial.PhysicalProperties.Friction * frictionMultiplier));

    /// <param name="interactableLocal">Provides the modifiers and takes damage from impacts.</param>
    /// <param name="centerOffset">Offset from the feet to the center of the body.</param>
    /// <param name="worldObjectOwner">Receives the visible pose. The body ignores collisions with this object and its parts.</param>
    /// <param name="surroundings">Null for the world of the session.</param>
    public void Init(QBInteractableBase interactableLocal, Vector3 centerOffset, QBWorldObjectClient? worldObjectOwner,
        WorldObjectSkillDataManager skillDataManager, MotorSurroundings? surroundings = null)
    {
        this.surroundings = surroundings ??= MotorSurroundings.OfSession();
        this.interactableLocal = interactableLocal;
        InitSkills(skillDataManager);
        smoothCharacterController = Object.Add(new SmoothCharacterController());
        smoothCharacterController.Init(Object, null, worldObjectOwner);
        Controller.Init(Radius, Height, centerOffset);
        Controller.IgnoreWoIds = worldObjectOwner?.WorldIDsRecursive();

        stuckEvaluator = new(() => Controller.GetOverlappingObjects());
        movableMotorState = new(surroundings.Movers);
        bounceState = new(interactableLocal);
        waterState = new(surroundings.Water, skillDataManager);
        GetSizeState = new(interactableLocal, Controller, surroundings.RoleSize);
        jumpState = new(JumpButtonTimeLimit, skillDataManager);
        jumpState.OnJump += () => OnJump?.Invoke();
        jumpState.OnWallJump += () => OnWallJump?.Invoke();
        GroundState.OnGroundChange += jumpState.UpdateJumpState;

        surroundings.Boosts?.SubscribeToBoostChanged(BoostType.MovementSpeedFloatMultiplier, HandleBoosts);
        surroundings.Boosts?.SubscribeToBoostChanged(BoostType.JumpPowerFloatMultiplier, HandleBoosts);
        HandleBoosts();
        surroundings.RoleMode?.OnChange += HandleRoleMode;

        Controller.OnControllerColliderHit += HandleMoveHit;
    }

    /// <summary>Runs one fixed step.</summary>
    public void FixedUpdateFunction(IMotorAPI motorApi)
    {
        if (IsMovementLocked)
            return;
        smoothCharacterController.FollowStep();
        Controller.Transform.Rotation = Rotations.TurnTowards(Controller.Transform.Rotation, motorApi.Rotation,
            TurningSpeed * Time.FixedDelta);
        var before = velocityPrevFrame;
        movableMotorState.Move(before, Controller, GroundState, out var movableVelocity);

        var velocity = GetVelocity(before, movableVelocity, motorApi.Jump, motorApi.Direction);
        bool walks = GroundState.Grounded && !isLeaping
            && (isOnStep || Vector3.Dot(velocity, GroundState.GroundNormal) < QBGroundState.Leaving);
        Controller.Footing = walks ? GroundState.GroundNormal : Vector3.Zero;
        Controller.Move(velocity * Time.FixedDelta);
        GroundState.Update(Controller, velocity, 0);
        UpdateVelocity();
        if (GroundState.Grounded && motorApi.Direction == Vector3.Zero && velocityPrevFrame.LengthSquared() < Rest * Rest)
            velocityPrevFrame = Vector3.Zero;
        SettleStep(velocity.Y);

        float damage = impactState.UpdateImpactState(velocityPrevFrame, before, interactableLocal);
        if (damage != 0)
            interactableLocal.TakeDamage(damage, null, PlayerKilledByType.Impact);
        if (bounceState.Bounced && motorApi.Jump)
            OnActiveBounce?.Invoke();
        GetSizeState.UpdateScale();
        UpdateWater();
    }

    /// <summary>
    /// Applies the effects of water. While a jetpack moves the body instead of this motor, it calls this in every fixed step.
    /// </summary>
    public void UpdateWater() => waterState.Update(Controller.Transform.Position, GetSizeState.BodySize, interactableLocal);

    /// <summary>Moves the visible avatar to its body. Call this every frame.</summary>
    public void UpdateFunction() => smoothCharacterController.SmoothMove();

    /// <summary>Stores the actual velocity of the body. If the motor is disabled, its owner calls this instead of the fixed step.</summary>
    public void UpdateVelocity() => velocityPrevFrame = Velocity;

    /// <summary>Makes the avatar move with another body, such as that of its seat.</summary>
    /// <param name="motor">Moves that body while this motor is disabled, and then also receives the pushes on the avatar.</param>
    public void OverrideCharacterController(SmoothCharacterController controller, QBRigidBody? motor = null)
    {
        Controller.OnControllerColliderHit -= HandleMoveHit;
        (smoothCharacterController, otherMotor) = (controller, motor);
        Controller.OnControllerColliderHit += HandleMoveHit;
    }

    public override void AddImpulse(Vector3 impulse, bool suspendImpactDamage)
    {
        if (!Enabled && otherMotor.OrNull() is { } motor)
            motor.AddImpulse(impulse, suspendImpactDamage);
        else
            base.AddImpulse(impulse, suspendImpactDamage);
    }

    /// <summary>Whether the body has been stuck in an object for too long. Call this once a frame.</summary>
    public bool IsStuck() => stuckEvaluator.Update();

    public override void Reset()
    {
        base.Reset();
        stuckEvaluator.Reset();
        impactState.Reset();
        // Discards a bounce that was due in the next step.
        bounceState.ApplyBounceVelocity(default);
        velocityPrevFrame = Vector3.Zero;
        smoothCharacterController.Reset();
        // Players whose movement is locked can't get out on their own.
        Controller.PushOut();
    }

    public override void SuspendImpactDamage() => impactState.SuspendImpactDamage();

    protected override void OnDestroy()
    {
        surroundings.Boosts?.UnSubscribeToBoostChanged(BoostType.MovementSpeedFloatMultiplier, HandleBoosts);
        surroundings.Boosts?.UnSubscribeToBoostChanged(BoostType.JumpPowerFloatMultiplier, HandleBoosts);
        surroundings.RoleMode?.OnChange -= HandleRoleMode;
    }

    void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        GetSizeState.OnScalingWhileColliding(moveHit);
        (interactableLocal as IMoveHitHandler)?.HandleMoveHit(moveHit);
        // A jetpack in flight has its own motor. Its contacts must not take effect later, when the avatar walks again.
        if (!Enabled)
            return;
        jumpState.HandleMoveHit(moveHit);
        bounceState.HandleMoveHit(moveHit);
        impactState.HandleMoveHit(moveHit);
    }

    void HandleRoleMode(SpawnRoleModeType mode) => waterState.Refill();

    void HandleBoosts()
    {
        walkSpeed = MovementSpeeds.Walking * Factor(BoostType.MovementSpeedFloatMultiplier);
        jumpState.JumpHeight = JumpState.BaseHeight * Factor(BoostType.JumpPowerFloatMultiplier);

        float Factor(BoostType type) => surroundings.Boosts?.TryGetActiveBoost(type, out var boost) == true ? 1 + boost.Value / 100f : 1;
    }

    void InitSkills(WorldObjectSkillDataManager skills)
    {
        if (skills.HasSkill(AvatarAttributeSettingType.SuperSpeed))
            speedBoostSetting = skills.GetSkillIntValue(AvatarAttributeSettingType.SuperSpeed) / 100f;
        if (skills.HasSkill(AvatarAttributeSettingType.SlowFall))
            slowFallVelocityMultiplier = (100 - skills.GetSkillIntValue(AvatarAttributeSettingType.SlowFall)) / 100f;
        if (skills.HasSkill(AvatarAttributeSettingType.SlipperyFrictionMultiplier))
            frictionMultiplier = (100 - skills.GetSkillIntValue(AvatarAttributeSettingType.SlipperyFrictionMultiplier)) / 100f;
    }

    /// <summary>
    /// Edges lift the body, but this must not count as upward speed, neither for walking onto a step nor for jumping against it.
    /// </summary>
    void SettleStep(float intended)
    {
        if (Controller.Footing == Vector3.Zero)
        {
            if (Controller.SteppedUp)
                velocityPrevFrame.Y = MathF.Min(intended, velocityPrevFrame.Y);
            return;
        }
        isOnStep |= Controller.SteppedUp;
        if (!isOnStep || GroundState.GroundNormal.Y is > 0 and < StepNormal)
            return;
        // Still close to the ground in front of the step.
        isOnStep = Controller.SteppedUp;
        velocityPrevFrame.Y = MathF.Min(0, velocityPrevFrame.Y);
    }

    Vector3 GetVelocity(Vector3 velocity, Vector3 movableVelocity, bool inputJump, Vector3 inputDirection)
    {
        var before = velocity;
        // A falling avatar has no grip until it touches the ground.
        bool isFalling = Vector3.Dot(velocity, GroundState.GroundNormal) < -QBGroundState.Leaving;
        if (GroundState.Grounded && !isFalling)
        {
            velocity = GroundState.ApplySlidingVelocity(velocity, Density, interactableLocal);
            velocity -= velocity * (FrictionCoefficient * Time.FixedDelta);
            velocity = ApplyInputVelocityChangeGrounded(velocity, inputDirection);
            if (GroundState.Gap > MaxGap && !isOnStep)
                velocity.Y -= QBPhysics.Gravity * Time.FixedDelta;
        }
        else
        {
            velocity = ApplyInputVelocityChange(velocity, inputDirection);
            velocity = ApplyGravity(velocity, before, interactableLocal);
            if (velocity.Y < 0 && inputJump)
                velocity.Y *= slowFallVelocityMultiplier;
        }
        // Climbing a step must not make a jump higher.
        var ground = isOnStep ? velocity with { Y = MathF.Min(0, velocity.Y) } : velocity;
        var leap = bounceState.ApplyBounceVelocity(ground);
        leap = jumpState.ApplyJumping(interactableLocal, GroundState, Density, waterState.Proximity, inputJump, leap, movableVelocity);
        leap = GetImpulse(leap, interactableLocal);
        isLeaping = leap != ground;
        if (isLeaping)
            (velocity, isOnStep) = (leap, false);
        return VelocityDamping(velocity, interactableLocal);
    }

    Vector3 ApplyInputVelocityChangeGrounded(Vector3 velocity, Vector3 inputDirection)
    {
        float climb = MathF.Asin(Math.Clamp(Vectors.Normalize(velocityPrevFrame).Y, -1, 1)) * (180 / MathF.PI);
        float speed = GetSpeed(inputDirection) * SlopeSpeedMultiplier.Evaluate(climb);
        var desired = AdjustGroundVelocityToNormal(inputDirection * speed, GroundState.GroundNormal);
        float friction = FrictionCoefficient;
        velocity += (desired - velocity) * (friction * Time.FixedDelta / TunedStep);
        return friction < IcyFriction ? velocity + desired * (Hold * Time.FixedDelta) : velocity;
    }

    /// <summary>In the air, players can change direction, but not exceed their walking speed.</summary>
    Vector3 ApplyInputVelocityChange(Vector3 velocity, Vector3 inputDirection)
    {
        float speed = GetSpeed(inputDirection);
        var desired = inputDirection * speed;
        if (desired == Vector3.Zero)
            return velocity;
        var level = velocity with { Y = 0 };
        var steered = level + desired * (AirAccelerationDefault * Time.FixedDelta);
        if (steered.Length() > MathF.Max(level.Length(), speed))
            steered = Vector3.Normalize(steered) * MathF.Max(level.Length(), speed);
        return steered with { Y = velocity.Y };
    }

    float GetSpeed(Vector3 inputDirection)
    {
        currentLerp = inputDirection == Vector3.Zero ? 0 : MathF.Min(currentLerp + Time.FixedDelta, LerpTime);
        return interactableLocal.HandleModifierEffect(AvatarModifierEffect.Speed, walkSpeed) * speedBoostSetting
            * MathF.Sin(currentLerp / LerpTime * 0.5f * MathF.PI);
    }
}
