namespace Pavuro.Model;

/// <summary>The keys of a class's skills.</summary>
public static class AvatarAttributeSettingType
{
    /// <summary>The root of all skills.</summary>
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

    /// <summary>Used by avatars, but not available as a skill for classes.</summary>
    public const string Size = "Size";

    /// <summary>The name of the body among the parts of the object that describes a class.</summary>
    public const string BodyIdKey = "bodyId";

    /// <summary>Maximum attribute points of a class for the lowest tier.</summary>
    public const int AttributePointTierAvatarThreshold = 100;
}
