/*
 * Checks the table of object kinds as a whole, and then how single kinds create run time data and
 * judge settings. The first test sends a default object of each kind through the writer and the
 * reader, so a new kind is covered as soon as it is in the table. The others pick kinds whose
 * rules differ: counters that start from a setting, random boxes that keep their state, and
 * settings with ranges.
 */
namespace Pavuro.Model.Tests;

public class ObjectKindsTest
{
    [Fact]
    public void ObjectKinds_AllTypes_CreateValidObjects()
    {
        // Except returns the enum values that no kind uses, so a failure lists the missing ones.
        Assert.Empty(Enum.GetValues<WorldObjectType>().Except(ObjectKinds.All.Select(kind => kind.Type)));
        Assert.Empty(Enum.GetValues<BlueprintType>().Except(ObjectKinds.All.Select(kind => kind.Blueprint)));
        foreach (var kind in ObjectKinds.All)
        {
            // The data must be equal after writing and reading, and builders must be able to set the default values.
            var made = new WorldObjectNode { Id = 7, WorldObjectType = kind.Type, Data = kind.NewData() };
            Assert.Equal(kind, made.Kind);
            made.RunTimeData = kind.GetRuntimeVariables(made);
            var package = new PavuroDataPackage { RootIdWo = 7, WorldObjects = { [7] = made } };
            var read = PavuroDataPackage.Read(new(BytePackerFunctionsVersion11.GetBytePackerFromPavuroDataPackage(package, true).ToArray()),
                true).WorldObjects[7];
            Assert.Equal(Settings.Text(made.Data), Settings.Text(read.Data!));
            // Only the types are compared here, not the values. Reading must give back an int as
            // an int and a float as a float, because typed access doesn't convert.
            Assert.Equal(made.RunTimeData.Select(value => value.Value?.GetType()),
                read.RunTimeData.Select(value => value.Value?.GetType()));
            Assert.All(kind.Settings.Concat(kind.BlueprintSettings),
                setting => Assert.True(setting.Allows(setting.Value), $"{kind.Type} {setting}"));
            // A part is found by its type and blueprint together, so a pair without a kind of its
            // own would leave it unresolved.
            Assert.All(kind.Parts,
                part => Assert.Contains(ObjectKinds.All, other => (other.Type, other.Blueprint) == (part.Type, part.Blueprint)));
        }
    }

    [Fact]
    public void RuntimeVariables_ObjectReset_UseSettingsAndKeepRandomState()
    {
        var counter = new QBWorldObject { WorldObjectType = WorldObjectType.CountingCube, Data = new() { ["startingValue"] = 9 } };
        Assert.Equal("iH=False currentValue=9", Settings.Text(counter.Kind.GetRuntimeVariables(counter)));
        // Without the setting, the counter falls back to its default of 5.
        counter.Data = [];
        Assert.Equal("iH=False currentValue=5", Settings.Text(counter.Kind.GetRuntimeVariables(counter)));

        QBWorldObject dice = new() { Id = 4, WorldObjectType = WorldObjectType.RandomBox },
            others = new() { Id = 5, WorldObjectType = WorldObjectType.RandomBox };
        int[] first = Roll(dice);
        Assert.NotEqual(first, Roll(others));
        // A recognisable state, which the reset must leave as it is. Starting over would repeat
        // the same choices after each reset.
        dice.RunTimeData["currentRandomValues"] = (int[])[9, 5, 2];
        dice.ResetRunTimeData();
        Assert.Equal([9, 5, 2], (int[])dice.RunTimeData["currentRandomValues"]!);

        // Resets the box and draws eight numbers from a generator built from its seed, step and
        // round. Comparing draws instead of states shows that two boxes really choose differently.
        static int[] Roll(QBWorldObject box)
        {
            box.ResetRunTimeData();
            int[] state = (int[])box.RunTimeData["currentRandomValues"]!;
            var chance = new RandomGenerator((uint)state[0], (uint)state[1], (uint)state[2]);
            return [.. Enumerable.Range(0, 8).Select(_ => chance.Range(0, 3))];
        }
    }

    /// <summary>
    /// Type, length and range all count: 99 is the highest starting value, 5f is refused although 5
    /// would fit the range, and a color needs three parts of at most 1. NaN must be refused
    /// explicitly or by a comparison that fails for it. The last two rows show that limits belong
    /// to the kind, not to the setting's name.
    /// </summary>
    [Theory]
    [InlineData(WorldObjectType.CountingCube, "startingValue", 99, true)]
    [InlineData(WorldObjectType.CountingCube, "startingValue", 100, false)]
    [InlineData(WorldObjectType.CountingCube, "startingValue", 5f, false)]
    [InlineData(WorldObjectType.PointLight, "color", new[] { 0f, 1, 0 }, true)]
    [InlineData(WorldObjectType.PointLight, "color", new[] { 0f, 2, 0 }, false)]
    [InlineData(WorldObjectType.PointLight, "color", new[] { 0f, 1 }, false)]
    [InlineData(WorldObjectType.PointLight, "range", float.NaN, false)]
    [InlineData(WorldObjectType.Teleporter, "gameCoinAmount", 50, true)]
    [InlineData(WorldObjectType.GameCoinChest, "gameCoinAmount", 50, false)]
    public void Setting_WrongTypeOrOutOfRange_IsRejected(WorldObjectType type, string name, object value, bool isAllowed) =>
        Assert.Equal(isAllowed, ObjectKinds.Of(type).FindSetting(name)!.Allows(value));
}
