namespace Pavuro.Client.Roles;

/// <summary>The power of a class, which is the total cost of its skills.</summary>
public static class SkillPower
{
    /// <summary>Maximum power of classes that need no tier. Others have no limit.</summary>
    public const int MaxForEverybody = AvatarAttributeSettingType.AttributePointTierAvatarThreshold;

    public static int Of(PavuroSettingsCollectionBase? skills) =>
        skills?.Children.Values.OfType<IAttributeSetting>().Sum(skill => skill.AttributeValue) ?? 0;

    public static bool IsAllowed(GamePassTier tier, int power) => tier != GamePassTier.Tier0 || power <= MaxForEverybody;
}
