using System.Globalization;
using Pavuro.Client.UI;
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Client.Roles;

/// <summary>
/// How skills are shown: their names, descriptions, icons and colors. Skills are identified by <see cref="AvatarAttributeSettingType"/>.
/// </summary>
public sealed class SpawnRolesSkillDataManager
{
    /// <summary>Contains all skills of the game.</summary>
    public static SpawnRolesSkillDataManager All { get; } = new();

    /// <summary>If a skill occurs more than once, its first entry is used.</summary>
    public IReadOnlyList<SkillData> SkillDataList { get; init; } =
    [
        new(MaxHealth, TM.N_("Health"), TM.N_("Can take <color=#{0}>{1}</color> damage. Usual is 100."), "health", 100),
        new(DamageReduction, TM.N_("Thick skin"), TM.N_("Takes <color=#{0}>{1}%</color> less damage."), "shield", 0),
        new(OxygenSupply, TM.N_("Breath"), TM.N_("Can stay under water for <color=#{0}>{1}</color> seconds. Usual is 20."), "oxygen", 20),
        new(BreathesWater, TM.N_("Gills"), TM.N_("Breathes water instead of air."), "gills", 0),
        new(EndlessAmmo, TM.N_("Endless ammo"), TM.N_("Weapons never run out of ammo."), "endless-ammo", 0),
        new(UnableToEquipWeapons, TM.N_("Unarmed"), TM.N_("Can't pick up any weapon."), "unarmed", 0),
        new(UnableToCollectPickups, TM.N_("No pills"), TM.N_("Can't use health packs, pills, Lightning Speed or Mutanto."), "no-pills", 0),
        new(SuperSpeed, TM.N_("Speed"), TM.N_("Runs at <color=#{0}>{1}%</color> of the usual speed."), "run", 100),
        new(JumpHeight, TM.N_("Jump"), TM.N_("Jumps with <color=#{0}>{1}%</color> of the usual strength."), "jump", 100),
        new(DoubleJump, TM.N_("Double jump"), TM.N_("Jumps once more while in the air."), "double-jump", 0),
        new(SlowFall, TM.N_("Feather fall"), TM.N_("Glides while jump is held. Strength: <color=#{0}>{1}%</color>."), "feather-fall", 0),
        new(CanWallJumpAnySurface, TM.N_("Wall jump"), TM.N_("Can jump off every wall."), "wall-jump", 0),
        new(SlipperyFrictionMultiplier, TM.N_("Slippery feet"),
            TM.N_("Has <color=#{0}>{1}%</color> less grip: keeps sliding after stopping or turning."), "slippery", 0),
    ];

    public IReadOnlyList<string> DefenseSkillsList { get; init; } = [MaxHealth, DamageReduction, OxygenSupply, BreathesWater];

    public IReadOnlyList<string> OffenseSkillsList { get; init; } = [EndlessAmmo, UnableToEquipWeapons, UnableToCollectPickups];

    public IReadOnlyList<string> TacticalSkillsList { get; init; } =
        [SuperSpeed, JumpHeight, DoubleJump, SlowFall, CanWallJumpAnySurface, SlipperyFrictionMultiplier];

    public string GetNameText(string skillType) => Find(skillType, "create name text for skill {0}") is { } skill ? TM._(skill.Name) : "";

    /// <summary>White, to be tinted.</summary>
    public Sprite? GetImage(string skillType) =>
        Find(skillType, "create icon for skill {0}") is { } skill ? Assets.Texture("icons/" + skill.Icon) : null;

    public SkillCategory GetSkillsCategory(string skillKey)
    {
        if (DefenseSkillsList.Contains(skillKey))
            return SkillCategory.Defence;
        if (OffenseSkillsList.Contains(skillKey))
            return SkillCategory.Offence;
        if (TacticalSkillsList.Contains(skillKey))
            return SkillCategory.Tactical;
        Log.Error($"{skillKey} is not in any skill category lists in skillDataManager!");
        return SkillCategory.Defence;
    }

    /// <summary>Describes what the skill does at the given value.</summary>
    public string GetSkillDescription(string skillType, object settingValue, int skillCost) =>
        Find(skillType, "create skill description for skill {0}") is { } skill
            ? TM.GetTextWithValues(skill.Description, Styles.ColorToHex(GetValueColor(skillCost)), settingValue) : "";

    /// <summary>Returns the value that has no effect.</summary>
    public float GetZeroValue(string skillType) => Find(skillType, "get skill {0}s zero value")?.ZeroValue ?? 0;

    /// <summary>Rounds a value down to the next one that builders can choose.</summary>
    public float FloorValue(string skillType, float value)
    {
        decimal steps = (decimal)Math.Pow(10, Find(skillType, "tell the steps of skill {0}")?.DecimalPlaces ?? 0);
        // Uses the decimal value, because 0.29 is slightly lower as a float.
        return (float)(Math.Floor((decimal)value * steps) / steps);
    }

    public Color GetCostColor(int skillCost) => Styles.GetColor(skillCost < 0 ? ColorStyle.NegativeRed : ColorStyle.OffWhite);

    /// <summary>Shows the cost of a skill or a whole class.</summary>
    public void ShowCost(Text text, int cost) =>
        (text.Value, text.Color) = (cost.ToString(CultureInfo.InvariantCulture), GetCostColor(cost));

    public Color GetValueColor(int skillCost) =>
        Styles.GetColor(skillCost > 0 ? ColorStyle.PositiveGreen : skillCost == 0 ? ColorStyle.OffGray : ColorStyle.NegativeRed);

    /// <param name="action">What fails if the skill is missing, for the error message. {0} is replaced with the skill.</param>
    SkillData? Find(string skillType, string action)
    {
        var skill = SkillDataList.FirstOrDefault(skill => skill.Type == skillType);
        if (skill is null)
            Log.Error($"SkillDataManager can not {string.Format(action, skillType)} because it is not in the dataList!");
        return skill;
    }
}

/// <summary>The description of a skill.</summary>
/// <param name="Description">{0} is replaced with the color of the value as six hexadecimal digits, {1} with the value.</param>
/// <param name="Icon">File name in the icons folder.</param>
/// <param name="ZeroValue">The value that has no effect.</param>
/// <param name="DecimalPlaces">Number of decimal places that builders can choose.</param>
public sealed record SkillData(string Type, string Name, string Description, string Icon, float ZeroValue, int DecimalPlaces = 0);

public enum SkillCategory
{
    Defence = 0,
    Offence = 1,
    Tactical = 2,
}
