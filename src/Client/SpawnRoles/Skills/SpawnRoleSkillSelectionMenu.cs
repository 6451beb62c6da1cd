using Pavuro.Client.UI;

namespace Pavuro.Client.SpawnRoles;

/// <summary>A builder gives a role another skill, of those in one category that it hasn't got. It closes with the choice.</summary>
public sealed class SpawnRoleSkillSelectionMenu : Component
{
    public required SceneObject SkillSelectionElementContainer { get; set; }

    public required SceneObject NoSkillsText { get; set; }

    /// <summary>With a <see cref="SpawnRoleSkillSelectionElement"/>.</summary>
    public required SceneObject SkillSelectionElementTemplate { get; set; }

    /// <param name="available">What the role hasn't got.</param>
    /// <param name="spawnRoleCost">What its skills take now.</param>
    /// <param name="cantAddSkill">Told when the role would become too strong for everybody.</param>
    public void Initialize(PavuroSettingsCollectionBase? available, SkillCategory category, int spawnRoleCost, GamePassTier tier,
        Action<PavuroSettingValueWrapperBase> addSkill, Action cantAddSkill)
    {
        var fitting = (available?.Children.Values ?? []).OfType<PavuroSettingValueWrapperBase>()
            .Where(skill => SpawnRolesSkillDataManager.All.GetSkillsCategory(skill.Key) == category).ToList();
        NoSkillsText.SetActive(fitting.Count == 0);
        foreach (var skill in fitting)
            SkillSelectionElementTemplate.Copy(SkillSelectionElementContainer).Get<SpawnRoleSkillSelectionElement>()!.Initialize(skill,
                spawnRoleCost, tier, addSkill, cantAddSkill);
    }
}

/// <summary>A skill that a role could have.</summary>
public sealed class SpawnRoleSkillSelectionElement : Component
{
    PavuroSettingValueWrapperBase skill = null!;
    Action<PavuroSettingValueWrapperBase> addSkill = null!;
    Action cantAddSkill = null!;
    int spawnRoleCost;
    GamePassTier tier;

    public required SpawnRoleSkillIconController Icon { get; set; }

    public required Text NameText { get; set; }

    public required Text CostText { get; set; }

    public required SpawnRoleSkillInfoButton InfoButton { get; set; }

    /// <summary>How much of it the role gets can be set afterwards.</summary>
    public required SceneObject CogWheelIcon { get; set; }

    int Cost => ((IAttributeSetting)skill).AttributeValue;

    public bool CanAddSkill => SkillPower.IsAllowed(tier, Cost + spawnRoleCost);

    public void Initialize(PavuroSettingValueWrapperBase skill, int spawnRoleCost, GamePassTier tier,
        Action<PavuroSettingValueWrapperBase> addSkill, Action cantAddSkill)
    {
        (this.skill, this.spawnRoleCost, this.tier, this.addSkill, this.cantAddSkill) =
            (skill, spawnRoleCost, tier, addSkill, cantAddSkill);
        Icon.Show(skill.Key, Cost);
        NameText.Value = SpawnRolesSkillDataManager.All.GetNameText(skill.Key);
        SpawnRolesSkillDataManager.All.ShowCost(CostText, Cost);
        CogWheelIcon.SetActive(skill is not PavuroSettingBoolBase);
        InfoButton.Initialize(skill.Key, SkillValues.ValueOf(skill), Cost);
    }

    public void AddSkill()
    {
        if (CanAddSkill)
            addSkill(skill);
        else
            cantAddSkill();
        FindAbove<IUIStack>()?.Close(Object);
    }
}
