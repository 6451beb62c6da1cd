using Pavuro.Client.Progression;

namespace Pavuro.Client.Roles;

/// <summary>The icon of a skill, with a mark on those that are a disadvantage.</summary>
public sealed class SpawnRoleSkillIconController : Component
{
    public required Image SkillIcon { get; set; }

    public required SceneObject NegativeMark { get; set; }

    public void Show(string skill, int cost)
    {
        SkillIcon.Sprite = SpawnRolesSkillDataManager.All.GetImage(skill);
        HandleNegativeState(cost);
    }

    public void HandleNegativeState(int cost) => NegativeMark.SetActive(cost < 0);
}

/// <summary>Shows a description of a skill.</summary>
public sealed class SpawnRoleSkillInfoButton : Component
{
    string skillType = "";
    object skillValue = 0;
    int skillCost;

    /// <summary>Belongs to the window that contains the button. The button's template can't know it.</summary>
    public GamePassesTextBubble? InfoTextBubble { get; set; }

    public void Initialize(string skill, object value, int cost) => (skillType, skillValue, skillCost) = (skill, value, cost);

    public void UpdateSkillValue(object value) => skillValue = value;

    public void UpdateSkillCost(int cost) => skillCost = cost;

    public void ShowInfo() => InfoTextBubble!.Activate(SpawnRolesSkillDataManager.All.GetSkillDescription(skillType,
        skillValue, skillCost));
}

/// <summary>Computes numbers that describe skills.</summary>
public static class SkillValues
{
    /// <summary>The skill's value; 0 for skills without one.</summary>
    public static object ValueOf(PavuroSettingWrapperBase skill) => skill switch
    {
        PavuroSettingNumericBase<int> number => number.NumericValue,
        PavuroSettingNumericBase<float> number => number.NumericValue,
        _ => 0,
    };

    /// <summary>
    /// How far a value is from the normal one, as a fraction of the distance to the end of its range. 1 for skills without a value.
    /// </summary>
    public static float PowerOf(PavuroSettingWrapperBase skill)
    {
        float zero = SpawnRolesSkillDataManager.All.GetZeroValue(skill.Key);
        return skill switch
        {
            PavuroSettingNumericBase<int> { PavuroSettingNumeric.RangeValidator: var range } number =>
                CalculateSkillPowerPercentage(number.NumericValue, range.Max, range.Min, zero),
            PavuroSettingNumericBase<float> { PavuroSettingNumeric.RangeValidator: var range } number =>
                CalculateSkillPowerPercentage(number.NumericValue, range.Max, range.Min, zero),
            _ => 1,
        };
    }

    public static float CalculateSkillPowerPercentage(float value, float max, float min, float zeroValue)
    {
        float lowest = MathF.Max(min, zeroValue);
        return value <= zeroValue ? 1 - Share(value - min, zeroValue - min)
            : max > 0 ? Share(value - lowest, max - lowest)
            : Share(value - max, min - max);

        static float Share(float part, float whole) => whole == 0 ? 0 : part / whole;
    }
}
