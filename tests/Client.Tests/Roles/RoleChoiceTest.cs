/*
 * Checks the rules behind the class menus without starting a game: which card a swipe selects, how
 * full the bar of a skill is, and whether a skill can still be added. The first two call static
 * methods with plain numbers, and the last builds a single list element by hand.
 */
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Roles;

/// <summary>
/// For the skill bar, 1.5 between a normal value of 1 and a maximum of 2 gives 0.5 / 1 = 0.5. Below
/// the normal value the minimum counts, so 0.75 gives 0.25 / 0.5 = 0.5.
/// </summary>
public class RoleChoiceTest
{
    /// <summary>Elements with a width of 100 units, side by side. Positions go from 0 (first) to 1 (last).</summary>
    [Theory]
    [InlineData(3, 0, 0.01f, 1)]
    [InlineData(3, 0, 0, 1)]
    [InlineData(3, 0.5f, 0.49f, 1)]
    [InlineData(3, 0.5f, 0.2f, 0)]
    [InlineData(3, 0.5f, 1, 2)]
    [InlineData(1, 0, 0, 0)]
    public void RoleCarousel_ShortSwipe_SelectsNextRole(int count, float start, float position, int selected) =>
        Assert.Equal(selected, SpawnRoleCarousel.FindNearest(count, 100, 0, position, start));

    /// <summary>Full at both ends of the range, empty for the normal value, and valid for an empty range.</summary>
    [Theory]
    [InlineData(1, 2, 0.5f, 1, 0)]
    [InlineData(2, 2, 0.5f, 1, 1)]
    [InlineData(1.5f, 2, 0.5f, 1, 0.5f)]
    [InlineData(0.5f, 2, 0.5f, 1, 1)]
    [InlineData(0.75f, 2, 0.5f, 1, 0.5f)]
    [InlineData(-2, 0, -5, -5, 0.4f)]
    [InlineData(10, 80, 10, 10, 1)]
    [InlineData(10, 80, 10, 0, 0)]
    public void SkillBar_ValueInRange_ShowsDistanceFromNormalValue(float value, float max, float min, float usual, float bar) =>
        Assert.Equal(bar, SkillValues.CalculateSkillPowerPercentage(value, max, min, usual), 3);

    /// <summary>
    /// For SlowFall without a tier, 75 is the last power that is accepted and 76 the first that
    /// isn't. With the first tier even 500 is fine, and UnableToEquipWeapons is accepted at 120
    /// without one.
    /// </summary>
    [Theory]
    [InlineData(AvatarAttributeSettingType.SlowFall, 75, GamePassTier.Tier0, true)]
    [InlineData(AvatarAttributeSettingType.SlowFall, 76, GamePassTier.Tier0, false)]
    [InlineData(AvatarAttributeSettingType.SlowFall, 500, GamePassTier.Tier1, true)]
    [InlineData(AvatarAttributeSettingType.UnableToEquipWeapons, 120, GamePassTier.Tier0, true)]
    public void AddSkill_PowerAboveLimit_IsOnlyAllowedForHigherTiers(string key, int power, GamePassTier tier, bool canAdd)
    {
        var skill = (PavuroSettingValueWrapperBase)AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar).Children[key];
        string added = "";
        var element = new SceneObject("Skill").Add(new SpawnRoleSkillSelectionElement
        {
            Icon = new SceneObject("Icon").Add(new SpawnRoleSkillIconController { SkillIcon = new(), NegativeMark = new("Mark") }),
            NameText = new(), CostText = new(), CogWheelIcon = new("Cog"), InfoButton = new(),
        });
        // The first callback receives the added skill, the second is called when it is refused.
        // Both write to the same variable, so its value tells which one ran.
        element.Initialize(skill, power, tier, setting => added = setting.Key, () => added = "no");
        Assert.Equal(canAdd, element.CanAddSkill);
        element.AddSkill();
        Assert.Equal(canAdd ? key : "no", added);
    }
}
