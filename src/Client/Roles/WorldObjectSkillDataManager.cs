namespace Pavuro.Client.Roles;

/// <summary>The skills of an avatar's class. Skills are identified by <see cref="AvatarAttributeSettingType"/>.</summary>
public sealed class WorldObjectSkillDataManager
{
    PavuroSettingsCollectionBase? skillData;

    /// <param name="settings">A collection of skills. Null changes nothing.</param>
    public void Initialize(PavuroSettingWrapperBase? settings) => skillData = (PavuroSettingsCollectionBase?)settings ?? skillData;

    /// <summary>Whether the class has this skill, whatever its value.</summary>
    public bool HasSkill(string skillKey) => skillData?.Children.ContainsKey(skillKey) == true;

    /// <summary>Only call it for skills that the class has.</summary>
    public float GetSkillFloatValue(string skillKey) => ValueOf<float>(skillKey);

    /// <inheritdoc cref="GetSkillFloatValue"/>
    public int GetSkillIntValue(string skillKey) => ValueOf<int>(skillKey);

    T ValueOf<T>(string skillKey) where T : struct, IComparable<T> =>
        ((PavuroSettingNumericBase<T>)skillData!.Children[skillKey]).NumericValue;
}
