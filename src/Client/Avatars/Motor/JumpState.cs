using Pavuro.Client.Physics;
using Pavuro.Client.Roles;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Decides in every fixed step whether a jump starts: from the ground, off a wall, out of the water or in the air. Holding the button makes
/// jumps higher.
/// </summary>
public sealed class JumpState
{
    /// <summary>Height of a jump in meters if the button is only pressed briefly.</summary>
    public const float BaseHeight = 1;

    /// <summary>Additional height for holding the button.</summary>
    const float ExtraHeight = 4.1f;

    /// <summary>On more slippery ground, jumps lead slightly to the side. Above the second value they follow the ground's normal.</summary>
    const float SliperyValMin = 0.3f, SliperyValMax = 0.6f;

    /// <summary>On ground that is bouncier than this, holding the button repeats the jump.</summary>
    const float BouncinessThresshold = 0.3f, BouncyMaterialButtonDownTimeLimit = 3;

    /// <summary>Degrees between a wall's normal and the vertical.</summary>
    const float WallJumpAngleMin = 70, WallJumpAngleMax = 92;

    /// <summary>
    /// Minimum seconds between jumps from the ground. Bodies that jump up a steep slope still touch it, and would jump several times.
    /// </summary>
    const float JumpTimeOutGround = 0.25f;

    const float JumpTimeOutWallJump = 0.25f, JumpTimeOutWater = 0.5f, JumpTimeOutAir = 0.2f, NotPressed = -100;

    /// <summary>Minimum speed in meters per second at which falling speed is converted to speed along the wall.</summary>
    const float MinWallSpeed = 5;

    enum JumpType
    {
        Regular,
        Wall,
        Water,
    }

    readonly float regularButtonDownTimeLimit, jumpVelocityMultiplier = 1;
    readonly int airJumpsAllowed;
    readonly bool canWallJumpAnySurface;

    int airJumpsDone;
    bool holdingJumpButton, airJumping;
    float jumpTimeOut, accExtraHeight;
    Vector3 jumpDir = Vector3.UnitY, latestSlopeDir, wallNormals;

    // If the program has been running for days, floats are too inaccurate, and jumps would differ in height.
    double lastStartTime = NotPressed, lastButtonDownTime = NotPressed;

    /// <param name="regularButtonDownTimeLimit">Seconds for which a press of the button is remembered until the body lands.</param>
    /// <param name="skillDataManager">Null for vehicles.</param>
    public JumpState(float regularButtonDownTimeLimit, WorldObjectSkillDataManager? skillDataManager = null)
    {
        this.regularButtonDownTimeLimit = regularButtonDownTimeLimit;
        if (skillDataManager is null)
            return;
        if (skillDataManager.HasSkill(AvatarAttributeSettingType.JumpHeight))
            jumpVelocityMultiplier = skillDataManager.GetSkillIntValue(AvatarAttributeSettingType.JumpHeight) / 100f;
        airJumpsAllowed = skillDataManager.HasSkill(AvatarAttributeSettingType.DoubleJump) ? 1 : 0;
        canWallJumpAnySurface = skillDataManager.HasSkill(AvatarAttributeSettingType.CanWallJumpAnySurface);
    }

    /// <summary>Raised after each jump, including those off walls, out of the water or in the air.</summary>
    public event Action? OnJump;

    public event Action? OnWallJump;

    /// <summary>Height of a short jump in meters. Boosters change it.</summary>
    public float JumpHeight { get; set; } = BaseHeight;

    /// <summary>Whether the body is in the air since a jump.</summary>
    public bool Jumping { get; private set; }

    /// <summary>True once after each jump in the air.</summary>
    public bool AirJumping
    {
        get
        {
            bool was = airJumping;
            airJumping = false;
            return was;
        }
    }

    public bool CanAirJump() => airJumpsDone < airJumpsAllowed;

    public void UpdateJumpState(GroundChange groundChange)
    {
        if (groundChange != GroundChange.FromAirToGrounded)
            return;
        Jumping = false;
        airJumpsDone = 0;
    }

    /// <summary>Remembers walls that allow wall jumps.</summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        if (canWallJumpAnySurface || moveHit.Material.ModifierPackageType == AvatarModifierPackageType.WallJump)
            wallNormals += moveHit.SlopeNormal;
    }

    /// <summary>Applies the jump button to the velocity.</summary>
    /// <param name="waterProximity">Depth in the water, from 0 to 1.</param>
    /// <param name="movableVelocity">Velocity of the ground.</param>
    public Vector3 ApplyJumping(QBInteractableBase interactable, QBGroundState ground, float density, float waterProximity, bool inputJump,
        Vector3 velocity, Vector3 movableVelocity)
    {
        if (wallNormals != Vector3.Zero)
            latestSlopeDir = Vectors.Normalize(wallNormals);
        wallNormals = Vector3.Zero;

        double now = Time.NowExact;
        float sinceStart = (float)(now - lastStartTime);
        WatchButton(inputJump, now);
        if (!ground.Grounded && Jumping && holdingJumpButton && IsStillRising(interactable, sinceStart))
            velocity += jumpDir * (QBPhysics.Gravity * interactable.HandleModifierEffect(AvatarModifierEffect.Density,
                density) * Time.Delta);

        bool canWaterJump = inputJump && sinceStart >= JumpTimeOutWater && waterProximity >= 0.5f;
        bool wallJumpPossible = interactable.HandleModifierEffect(AvatarModifierEffect.WallJump, 0) > 0;
        bool isDoingAirJump = inputJump && !canWaterJump && !wallJumpPossible && !ground.Grounded
            && CanAirJump() && !holdingJumpButton && sinceStart >= JumpTimeOutAir;
        if (!isDoingAirJump && !wallJumpPossible && !ground.Grounded && !canWaterJump
            || sinceStart <= (ground.Grounded ? JumpTimeOutGround : jumpTimeOut))
            return velocity;

        float bounciness = interactable.HandleModifierEffect(AvatarModifierEffect.Bounciness,
            ground.GroundMaterial.PhysicalProperties.Bouncyness);
        float limit = bounciness > BouncinessThresshold ? BouncyMaterialButtonDownTimeLimit : regularButtonDownTimeLimit;
        holdingJumpButton = false;
        if (!isDoingAirJump && !canWaterJump && now - lastButtonDownTime >= limit)
            return velocity;

        if (isDoingAirJump)
        {
            velocity.Y = movableVelocity.Y = 0;
            airJumping = true;
            airJumpsDone++;
        }
        float slipperiness = isDoingAirJump || canWaterJump && waterProximity > 0.5f ? 0 : GetSliperyFactor(interactable, ground);
        var type = JumpDir(ground, canWaterJump, wallJumpPossible, slipperiness);

        Jumping = holdingJumpButton = true;
        lastStartTime = now;
        lastButtonDownTime = NotPressed;
        jumpTimeOut = wallJumpPossible ? JumpTimeOutWallJump : 0;
        accExtraHeight = ExtraHeight * (1 - slipperiness);
        float height = interactable.HandleModifierEffect(AvatarModifierEffect.JumpPower, JumpHeight) * jumpVelocityMultiplier;
        float jumpSpeed = QBPhysics.CalculateJumpVerticalSpeed(height);
        var result = KeptVelocity(velocity, type) + jumpDir * (jumpSpeed * (1 - slipperiness)) + movableVelocity;
        OnJump?.Invoke();
        if (type == JumpType.Wall)
            OnWallJump?.Invoke();
        return result;
    }

    void WatchButton(bool isPressed, double now)
    {
        if (!isPressed)
        {
            holdingJumpButton = false;
            lastButtonDownTime = NotPressed;
        }
        else if (lastButtonDownTime < 0)
        {
            lastButtonDownTime = now;
        }
    }

    /// <summary>Gravity is suspended for as long as a normal jump's speed needs for the additional height.</summary>
    bool IsStillRising(QBInteractableBase interactable, float sinceStart)
    {
        float extra = interactable.HandleModifierEffect(AvatarModifierEffect.JumpPower, accExtraHeight);
        return sinceStart
            < extra / QBPhysics.CalculateJumpVerticalSpeed(interactable.HandleModifierEffect(AvatarModifierEffect.JumpPower, 1));
    }

    static float GetSliperyFactor(QBInteractableBase interactable, QBGroundState ground)
    {
        float friction = interactable.HandleModifierEffect(AvatarModifierEffect.Friction,
            ground.GroundMaterial.PhysicalProperties.Friction);
        float spread = 2 * friction - friction * friction;
        float slipperiness = MathF.Sin(ground.GradientAngle * (MathF.PI / 180)) * (1 - spread);
        return slipperiness < SliperyValMin ? 0 : slipperiness;
    }

    JumpType JumpDir(QBGroundState ground, bool canWaterJump, bool wallJumpPossible, float slipperiness)
    {
        jumpDir = Vector3.UnitY;
        if (!ground.Grounded && canWaterJump)
            return JumpType.Water;
        if (slipperiness > SliperyValMax)
        {
            jumpDir = ground.GroundNormal;
        }
        else if (!ground.Grounded && wallJumpPossible
            && Vectors.Angle(Vector3.UnitY, latestSlopeDir) is > WallJumpAngleMin and < WallJumpAngleMax)
        {
            jumpDir = latestSlopeDir = Vectors.Normalize(latestSlopeDir + Vector3.UnitY);
            return JumpType.Wall;
        }
        return JumpType.Regular;
    }

    static Vector3 KeptVelocity(Vector3 velocity, JumpType type)
    {
        if (velocity.Y >= 0 || type == JumpType.Water)
            return velocity;
        var level = velocity with { Y = 0 };
        return type == JumpType.Wall && level.Length() > MinWallSpeed ? Vector3.Normalize(level) * velocity.Length() : level;
    }
}
