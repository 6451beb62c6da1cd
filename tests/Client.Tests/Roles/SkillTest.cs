/*
 * Checks the list of skills against the avatar settings, and that skills change how an avatar
 * moves and breathes. For movement, Way makes a fresh Walker with the skills packed by Skills and
 * hands it to Runs, Jumps, Falls or Slides, which steer it and return a distance. The test then
 * compares the result with a skill to the one without, so it needs no absolute speeds. The
 * movement and breathing tests set up a CubePlace with a floor before they create a walker.
 */
using System.Numerics;
using Pavuro.Client.Roles;
using Pavuro.Client.Tests.Physics;
using Pavuro.Client.Themes;
using Pavuro.Engine;
using Pavuro.Model;
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Client.Tests.Roles;

public class SkillTest
{
    [Fact]
    public void SkillList_AllSkills_HaveCategoryAndIcon()
    {
        var skills = new SpawnRolesSkillDataManager();
        var all = AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar).Children;
        Assert.Equal(all.Keys.Order(), skills.SkillDataList.Select(skill => skill.Type).Order());
        // Comparing the three joined lists with the sorted keys demands that each skill is in
        // exactly one of them: a skill in two lists would appear twice.
        Assert.Equal(all.Keys.Order(), skills.DefenseSkillsList.Concat(skills.OffenseSkillsList).Concat(skills.TacticalSkillsList).Order());
        Assert.All(skills.SkillDataList,
            skill => Assert.True(File.Exists(Path.Combine(Assets.Folder, $"textures/icons/{skill.Icon}.png")), skill.Icon));
    }

    /// <summary>
    /// Rounding goes towards negative infinity, so -0.25 with one place becomes -0.3. The float
    /// 0.29 is stored slightly below 0.29, yet it must not drop to 0.28.
    /// </summary>
    [Theory]
    [InlineData(0, 2.9f, 2)]
    [InlineData(2, 0.29f, 0.29f)]
    [InlineData(2, 0.2899f, 0.28f)]
    [InlineData(1, -0.25f, -0.3f)]
    public void SkillValue_DecimalPlaces_IsRoundedDown(int places, float value, float floor) =>
        Assert.Equal(floor, new SpawnRolesSkillDataManager { SkillDataList = [new(JumpHeight, "", "", "", 0, places)] }.FloorValue(
            JumpHeight, value));

    /// <summary>All effects must be noticeable.</summary>
    [Fact]
    public void MovementSkills_Active_ChangeMovement()
    {
        using var place = new CubePlace();
        place.AddFloor(half: 30);
        Assert.Equal(1.5f, Way(Runs, (SuperSpeed, 150)) / Way(Runs), 0.1f);
        Assert.True(Way(Jumps, (JumpHeight, 200)) > 1.5f * Way(Jumps));
        Assert.True(Way(Falls, (SlowFall, 50)) < 0.5f * Way(Falls));
        Assert.True(Way(Slides, (SlipperyFrictionMultiplier, 80)) > 2 * Way(Slides));
    }

    [Fact]
    public void BreathingSkills_UnderWater_PreventDamage()
    {
        using var place = new CubePlace();
        place.AddFloor(half: 10);
        var water = SceneObject.Create("Water").Add(new WaterPlaneManager());
        (water.WaterLevel, water.IsActive) = (20, true);
        var surroundings = new Client.Avatars.MotorSurroundings { Water = water, RoleMode = new(SpawnRoleModeType.Playing) };
        // The diver stands still for 25, so a supply of 60 outlasts the dive.
        foreach (var (skills, isHurt) in (((string, object)[], bool)[])[([], true), ([(OxygenSupply, 60f)], false),
            ([(BreathesWater, true)], false)])
        {
            using var diver = new Walker(new(0, 0.01f, 0), surroundings, Skills(skills));
            float damageTaken = 0;
            diver.Interactable.OnDamageTaken += (amount, _, _) => damageTaken += amount;
            diver.Walk(default, 25);
            Assert.Equal(isHurt, damageTaken > 0);
        }
        // The meter must be visible for classes without any breath, but only under water.
        using var stone = new Walker(new(0, 0.01f, 0), surroundings, Skills((OxygenSupply, 0f)));
        stone.Walk(default, 0.1f);
        Assert.Equal(0, stone.Motor.OxygenShare);
        water.IsActive = false;
        stone.Walk(default, 0.1f);
        Assert.Equal(1, stone.Motor.OxygenShare);
        water.Object.Destroy();
    }

    /// <summary>
    /// The values keep the type the caller gave them, so 60f goes in as a float and 150 as an int.
    /// </summary>
    internal static WorldObjectSkillDataManager Skills(params (string Name, object Value)[] skills)
    {
        var values = new DataDictionary();
        foreach (var (name, value) in skills)
            values.Add(name, value);
        var manager = new WorldObjectSkillDataManager();
        manager.Initialize(PavuroSettingTools.CreateFromValues(new DataDictionary { { AvatarSettings, values } },
            AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar),
            AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings));
        return manager;
    }

    /// <summary>
    /// Each call has its own walker, so no speed carries over. The first 0.2 without input lets it
    /// drop from 0.01 onto the floor before act measures.
    /// </summary>
    static float Way(Func<Walker, float> act, params (string, object)[] skills)
    {
        using var walker = new Walker(new(-20, 0.01f, 0), skills: Skills(skills));
        walker.Walk(default, 0.2f);
        return act(walker);
    }

    static float Runs(Walker walker)
    {
        // This stretch only brings the walker up to speed; the distance of the next one is the
        // result.
        walker.Walk(Vector3.UnitX, 1);
        float from = walker.Feet.X;
        walker.Walk(Vector3.UnitX, 1);
        return walker.Feet.X - from;
    }

    static float Jumps(Walker walker)
    {
        float highest = 0;
        // Twenty steps of 0.05 make up 1 in all; sampling after each one catches the peak.
        for (int i = 0; i < 20; i++)
        {
            walker.Walk(default, 0.05f, jump: true);
            highest = MathF.Max(highest, walker.Feet.Y);
        }
        return highest;
    }

    static float Falls(Walker walker)
    {
        walker.Feet = new(0, 40, 0);
        walker.Walk(default, 1.5f, jump: true);
        return 40 - walker.Feet.Y;
    }

    static float Slides(Walker walker)
    {
        walker.Walk(Vector3.UnitX, 1);
        float from = walker.Feet.X;
        // There is no input from here on, so only the distance slid after letting go counts.
        walker.Walk(default, 1.5f);
        return walker.Feet.X - from;
    }
}
