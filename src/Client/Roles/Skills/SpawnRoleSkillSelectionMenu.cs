using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.Roles;

/// <summary>Lets a builder add a skill to a class, from those in a category that it doesn't have yet. Closes after the choice.</summary>
public sealed class SpawnRoleSkillSelectionMenu : Component
{
    public required SceneObject SkillSelectionElementContainer { get; set; }

    public required SceneObject NoSkillsText { get; set; }

    /// <summary>Contains a <see cref="SpawnRoleSkillSelectionElement"/>.</summary>
    public required SceneObject SkillSelectionElementTemplate { get; set; }

    public required GamePassesTextBubble InfoTextBubble { get; set; }

    /// <param name="available">Skills that the class doesn't have.</param>
    /// <param name="spawnRoleCost">Total cost of its current skills.</param>
    /// <param name="cantAddSkill">Called if the skill would make the class too powerful for its tier.</param>
    public void Initialize(PavuroSettingsCollectionBase? available, SkillCategory category, int spawnRoleCost, GamePassTier tier,
        Action<PavuroSettingValueWrapperBase> addSkill, Action cantAddSkill)
    {
        var fitting = (available?.Children.Values ?? []).OfType<PavuroSettingValueWrapperBase>()
            .Where(skill => SpawnRolesSkillDataManager.All.GetSkillsCategory(skill.Key) == category).ToList();
        NoSkillsText.SetActive(fitting.Count == 0);
        foreach (var skill in fitting)
        {
            var element = SkillSelectionElementTemplate.Copy(SkillSelectionElementContainer).Get<SpawnRoleSkillSelectionElement>()!;
            element.InfoButton.InfoTextBubble = InfoTextBubble;
            element.Initialize(skill, spawnRoleCost, tier, addSkill, cantAddSkill);
        }
    }
}

/// <summary>A skill that can be added to a class.</summary>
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

    /// <summary>Shown if the skill's value can be changed later.</summary>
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
