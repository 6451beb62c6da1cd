namespace Pavuro.Model;

/// <summary>The names under which a spawn role's skills are stored.</summary>
public static class AvatarAttributeSettingType
{
    /// <summary>The root of them all.</summary>
    public const string AvatarSettings = "AvatarSettings";

    public const string SuperSpeed = "SuperSpeed";
    public const string DoubleJump = "DoubleJump";
    public const string EndlessAmmo = "EndlessAmmo";
    public const string OxygenSupply = "OxygenSupply";
    public const string MaxHealth = "MaxHealth";
    public const string DamageReduction = "DamageReduction";
    public const string JumpHeight = "JumpHeight";
    public const string SlowFall = "SlowFall";
    public const string CanWallJumpAnySurface = "CanWallJumpAnySurface";
    public const string SlipperyFrictionMultiplier = "FrictionMultiplier";
    public const string BreathesWater = "BreathesWater";
    public const string UnableToEquipWeapons = "UnableToEquipWeapons";
    public const string UnableToCollectPickups = "UnableToCollectModifierPickups";

    /// <summary>Read by the avatar, but no skill that a role can be given.</summary>
    public const string Size = "Size";

    /// <summary>The part that the body plays in what describes a role, beside the skills.</summary>
    public const string BodyIdKey = "bodyId";

    /// <summary>The most attribute points that a role of the lowest tier may cost.</summary>
    public const int AttributePointTierAvatarThreshold = 100;
}
