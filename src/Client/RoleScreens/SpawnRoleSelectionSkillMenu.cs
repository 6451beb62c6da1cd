/*
 * Fills a window with the details of one class. SpawnRoleSelectionElement.ShowSkillMenu copies the
 * window, pushes it on the stack and passes its class to Initialize, which adds a row per skill
 * that fills itself from the setting. Rows are only added, so a second call on the same copy would
 * list skills twice.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;

namespace Pavuro.Client.RoleScreens;

/// <summary>Lists the strengths and weaknesses of a class beside its avatar.</summary>
public sealed class SpawnRoleSelectionSkillMenu : Component
{
    public required SceneObject SkillElementContainer { get; set; }

    public required SceneObject NoSkillsText { get; set; }

    public required SpawnRolePreviewer Previewer { get; set; }

    public required Text SpawnRoleCost { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public List<SceneObject> TierBackgrounds { get; set; } = [];

    /// <summary>Has a <see cref="SpawnRoleSelectionSkillElement"/>.</summary>
    public required SceneObject SkillElementTemplate { get; set; }

    public void Initialize(SpawnRole role)
    {
        // Tier number 2 activates only TierBackgrounds[1]; a number without an entry, such as 0,
        // leaves them all off.
        role.ShowStrength(SpawnRoleCost, TierBackgrounds);
        Previewer.Show(role.Avatar, role.Colors);
        Previewer.StartActiveAnimation();
        foreach (var skill in role.Skills?.Children.Values ?? [])
            SkillElementTemplate.Copy(SkillElementContainer).Get<SpawnRoleSelectionSkillElement>()!.Initialize(skill);
        // Also true if Skills is null, in which case the loop above has added no rows.
        NoSkillsText.SetActive(role.Skills is not { Children.Count: > 0 });
    }
}

/// <summary>A skill with its description and strength.</summary>
public sealed class SpawnRoleSelectionSkillElement : Component
{
    public required SpawnRoleSkillIconController Icon { get; set; }

    public required Text NameText { get; set; }

    public required Text DescriptionText { get; set; }

    public required Image PowerFillImage { get; set; }

    /// <summary>For skills that are a disadvantage.</summary>
    public required Image NegativePowerFillImage { get; set; }

    public void Initialize(PavuroSettingWrapperBase skill)
    {
        int cost = ((IAttributeSetting)skill).AttributeValue;
        Icon.Show(skill.Key, cost);
        NameText.Value = SpawnRolesSkillDataManager.All.GetNameText(skill.Key);
        DescriptionText.Value = SpawnRolesSkillDataManager.All.GetSkillDescription(skill.Key, SkillValues.ValueOf(skill), cost);
        // Both bars get the same fill, since the sign of the cost alone decides which one is
        // visible; 0 counts as positive.
        PowerFillImage.FillAmount = NegativePowerFillImage.FillAmount = SkillValues.PowerOf(skill);
        PowerFillImage.Object.SetActive(cost >= 0);
        NegativePowerFillImage.Object.SetActive(cost < 0);
    }
}
