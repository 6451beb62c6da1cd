/*
 * Compares the skills shown in the menus with the avatar attributes a role can have, and checks
 * that their icons exist on disk.
 */
using Pavuro.Client.SpawnRoles;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.SpawnRoles;

public class SkillTest
{
    [Fact]
    public void EverySkillThatARoleCanHaveIsShown()
    {
        var skills = new SpawnRolesSkillDataManager();
        var all = AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar).Children;
        Assert.Equal(all.Keys.Order(), skills.SkillDataList.Select(skill => skill.Type).Order());
        // Sorting ignores the order of the lists but keeps duplicates, so each skill must be in
        // exactly one of the three categories.
        Assert.Equal(all.Keys.Order(), skills.DefenceSkillsList.Concat(skills.OffenceSkillsList).Concat(skills.TacticalSkillsList).Order());
        Assert.All(skills.SkillDataList, skill => Assert.True(File.Exists(Path.Combine(Assets.Folder, $"textures/icons/{skill.Icon}.png")), skill.Icon));
    }
}
