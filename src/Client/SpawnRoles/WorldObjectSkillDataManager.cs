namespace Pavuro.Client.SpawnRoles;

/// <summary>
/// What an avatar's role is better or worse at than others. Skills are named by <see cref="AvatarAttributeSettingType"/>.
/// </summary>
public sealed class WorldObjectSkillDataManager
{
    PavuroSettingsCollectionBase? skillData;

    /// <param name="settings">A collection of skills; none leaves everything as it was.</param>
    public void Initialize(PavuroSettingWrapperBase? settings) => skillData = (PavuroSettingsCollectionBase?)settings ?? skillData;

    /// <summary>Whether the role has it, whatever its value.</summary>
    public bool HasSkill(string skillKey) => skillData?.Children.ContainsKey(skillKey) == true;

    /// <summary>Only for skills that the role has.</summary>
    public float GetSkillFloatValue(string skillKey) => ValueOf<float>(skillKey);

    /// <inheritdoc cref="GetSkillFloatValue"/>
    public int GetSkillIntValue(string skillKey) => ValueOf<int>(skillKey);

    T ValueOf<T>(string skillKey) where T : struct, IComparable<T> =>
        ((PavuroSettingNumericBase<T>)skillData!.Children[skillKey]).NumericValue;
}
