namespace Pavuro.Client.SpawnRoles;

/// <summary>How strong a role may be: what its skills cost together.</summary>
public static class SkillPower
{
    /// <summary>Of a role that everybody can be. What takes a tier may be as strong as it likes.</summary>
    public const int MostForEverybody = AvatarAttributeSettingType.AttributePointTierAvatarThreshold;

    public static int Of(PavuroSettingsCollectionBase? skills) =>
        skills?.Children.Values.OfType<IAttributeSetting>().Sum(skill => skill.AttributeValue) ?? 0;

    public static bool IsAllowed(GamePassTier tier, int power) => tier != GamePassTier.Tier0 || power <= MostForEverybody;
}
