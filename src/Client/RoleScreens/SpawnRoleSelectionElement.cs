using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.UI;
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Client.RoleScreens;

/// <summary>A class in a list: its avatar, name and requirements.</summary>
public sealed class SpawnRoleSelectionElement : Component, ISelect
{
    /// <summary>Names that players can use for classes when they talk to each other, by the most important skill.</summary>
    static readonly Dictionary<string, string> names = new()
    {
        [MaxHealth] = TM.N_("Bear"), [DamageReduction] = TM.N_("Guard"), [OxygenSupply] = TM.N_("Diver"), [BreathesWater] = TM.N_("Fish"),
        [EndlessAmmo] = TM.N_("Gunner"), [SuperSpeed] = TM.N_("Runner"), [JumpHeight] = TM.N_("Ninja"), [DoubleJump] = TM.N_("Scout"),
        [SlowFall] = TM.N_("Glider"), [CanWallJumpAnySurface] = TM.N_("Climber"),
    };

    /// <summary>Called when the class is selected with the keyboard.</summary>
    public event Action? OnChosen;

    public required Button Button { get; set; }

    public required SpawnRolePreviewer Previewer { get; set; }

    public required Text Name { get; set; }

    /// <summary>One for each skill that fits.</summary>
    public List<SpawnRoleSkillIconController> SkillIcons { get; set; } = [];

    /// <summary>Visible around the selected class.</summary>
    public required SceneObject Frame { get; set; }

    /// <summary>Visible for classes defined by builders, while they are selected.</summary>
    public required SceneObject Details { get; set; }

    public required Text Power { get; set; }

    /// <summary>One for each tier above the lowest.</summary>
    public List<SceneObject> TierBackgrounds { get; set; } = [];

    /// <summary>Has a <see cref="SpawnRoleSelectionSkillMenu"/>.</summary>
    public required SceneObject SkillMenuTemplate { get; set; }

    public SpawnRole Role { get; private set; } = null!;

    public void Initialize(SpawnRole role)
    {
        Role = role;
        Previewer.Show(role.Avatar, role.Colors);
        role.ShowStrength(Power, TierBackgrounds);
        ShowSkills(role.SkillsByWeight.Take(SkillIcons.Count).ToList());
        SetSelected(false);
    }

    public void SetSelected(bool isSelected)
    {
        Frame.SetActive(isSelected);
        Details.SetActive(isSelected && !Role.IsUsual);
        Previewer.IsGray = !isSelected;
        if (isSelected)
            Previewer.StartActiveAnimation();
        else
            Previewer.StartInactiveAnimation();
    }

    public void ShowSkillMenu()
    {
        var menu = SkillMenuTemplate.Copy();
        FindAbove<IUIStack>()?.Push(menu, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI, Object);
        menu.Get<SpawnRoleSelectionSkillMenu>()!.Initialize(Role);
    }

    void ShowSkills(List<PavuroSettingWrapperBase> skills)
    {
        Name.Value = skills.Count == 0 ? TM._("All-rounder")
            : ((IAttributeSetting)skills[0]).AttributeValue > 0 && names.TryGetValue(skills[0].Key, out string? name) ? TM._(name)
            : SpawnRolesSkillDataManager.All.GetNameText(skills[0].Key);
        for (int i = 0; i < SkillIcons.Count; i++)
        {
            SkillIcons[i].Object.SetActive(i < skills.Count);
            if (i < skills.Count)
                SkillIcons[i].Show(skills[i].Key, ((IAttributeSetting)skills[i]).AttributeValue);
        }
    }

    public void OnSelect() => OnChosen?.Invoke();
}
