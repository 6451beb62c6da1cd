using Pavuro.Client.Physics;
using Pavuro.Client.SpawnRoles;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Decides in every fixed step whether a jump begins: from the ground, off a wall, out of the water, or in the air. Who holds the
/// button jumps higher.
/// </summary>
public sealed class JumpState
{
    /// <summary>Of a tap, in metres.</summary>
    public const float BaseHeight = 1;

    /// <summary>More for those who hold the button.</summary>
    const float ExtraHeight = 4.1f;

    /// <summary>Ground from here on throws jumps a little to the side, from there on along its normal.</summary>
    const float SliperyValMin = 0.3f, SliperyValMax = 0.6f;

    /// <summary>On such ground a held button jumps again and again.</summary>
    const float BouncinessThresshold = 0.3f, BouncyMaterialButtonDownTimeLimit = 3;

    /// <summary>Degrees between the normals of walls and straight up.</summary>
    const float WallJumpAngleMin = 70, WallJumpAngleMax = 92;

    const float JumpTimeOutWallJump = 0.25f, JumpTimeOutWater = 0.5f, JumpTimeOutAir = 0.2f, NotPressed = -100;

    /// <summary>Falling speed turns into speed along the wall for those who are at least that fast.</summary>
    const float FastAlongWall = 5;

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
    float lastStartTime = NotPressed, lastButtonDownTime = NotPressed, jumpTimeOut, accExtraHeight;
    Vector3 jumpDir = Vector3.UnitY, latestSlopeDir, wallNormals;

    /// <param name="regularButtonDownTimeLimit">Seconds for which a press waits for the ground.</param>
    /// <param name="skillDataManager">None for vehicles.</param>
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

    /// <summary>After each jump, also off a wall, out of the water or in the air.</summary>
    public event Action? OnJump;

    public event Action? OnWallJump;

    /// <summary>Of a tap, in metres. Boosters change it.</summary>
    public float JumpHeight { get; set; } = BaseHeight;

    /// <summary>On the way since a jump.</summary>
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

    /// <summary>Remembers the walls from which one can jump.</summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        if (canWallJumpAnySurface || moveHit.Material.ModifierPackageType == AvatarModifierPackageType.WallJump)
            wallNormals += moveHit.SlopeNormal;
    }

    /// <summary>The velocity with what the jump button makes of it.</summary>
    /// <param name="waterProximity">How deep in the water, from 0 to 1.</param>
    /// <param name="movableVelocity">Of what the body stands on.</param>
    public Vector3 ApplyJumping(QBInteractableBase interactable, QBGroundState ground, float density, float waterProximity, bool inputJump,
        Vector3 velocity, Vector3 movableVelocity)
    {
        if (wallNormals != Vector3.Zero)
            latestSlopeDir = Vectors.Normalize(wallNormals);
        wallNormals = Vector3.Zero;

        float now = Time.Now, sinceStart = now - lastStartTime;
        WatchButton(inputJump, now);
        if (!ground.Grounded && Jumping && holdingJumpButton && IsStillRising(interactable, sinceStart))
            velocity += jumpDir * (QBPhysics.Gravity * interactable.HandleModifierEffect(AvatarModifierEffect.Density,
                density) * Time.Delta);

        bool canWaterJump = inputJump && sinceStart >= JumpTimeOutWater
            && waterProximity >= MathF.Min(1, interactable.HandleModifierEffect(AvatarModifierEffect.Scale, 1) * 0.5f);
        bool wallJumpPossible = interactable.HandleModifierEffect(AvatarModifierEffect.WallJump, 0) > 0;
        bool isDoingAirJump = inputJump && !canWaterJump && !wallJumpPossible && !ground.Grounded
            && CanAirJump() && !holdingJumpButton && sinceStart >= JumpTimeOutAir;
        if (!isDoingAirJump && !wallJumpPossible && !ground.Grounded && !canWaterJump || sinceStart <= jumpTimeOut)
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

    void WatchButton(bool isPressed, float now)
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

    /// <summary>There is no gravity for the time in which the speed of a plain jump makes the extra height.</summary>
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
        return type == JumpType.Wall && level.Length() > FastAlongWall ? Vector3.Normalize(level) * velocity.Length() : level;
    }
}
