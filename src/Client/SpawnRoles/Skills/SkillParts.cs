using Pavuro.Client.Progression;

namespace Pavuro.Client.SpawnRoles;

/// <summary>The picture of a skill, with a mark on those that make somebody worse.</summary>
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

/// <summary>Says in words what a skill does.</summary>
public sealed class SpawnRoleSkillInfoButton : Component
{
    string skillType = "";
    object skillValue = 0;
    int skillCost;

    /// <summary>The template names it.</summary>
    public GamePassesTextBubble? InfoTextBubble { get; set; }

    public void Initialize(string skill, object value, int cost) => (skillType, skillValue, skillCost) = (skill, value, cost);

    public void UpdateSkillValue(object value) => skillValue = value;

    public void UpdateSkillCost(int cost) => skillCost = cost;

    public void ShowInfo() => InfoTextBubble!.Activate(SpawnRolesSkillDataManager.All.GetSkillDescription(skillType,
        skillValue, skillCost));
}

/// <summary>What a skill is worth in numbers.</summary>
public static class SkillValues
{
    /// <summary>Of a number; 0 for skills that one has or hasn't.</summary>
    public static object ValueOf(PavuroSettingWrapperBase skill) => skill switch
    {
        PavuroSettingNumericBase<int> number => number.NumericValue,
        PavuroSettingNumericBase<float> number => number.NumericValue,
        _ => 0,
    };

    /// <summary>
    /// How far the value is from what everybody has, on the way to the end of its range; full for skills that one has or hasn't.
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
