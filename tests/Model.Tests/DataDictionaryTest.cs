/*
 * Checks how nested dictionaries are merged, trimmed, copied, searched and reset. Most tests build
 * their input with Settings.Parse, whose short text form writes an integer as a=1, a float as a=f2
 * and an inner dictionary as s{x=1}. They then run one CommonUtils or HashtableFunctions operation
 * and compare the dictionary, turned back into the same text form, with the expected text. Several
 * of these operations change the dictionary they are given, so a test that needs an untouched
 * input parses it again.
 */
namespace Pavuro.Model.Tests;

public class DataDictionaryTest
{
    [Theory]
    [InlineData("hp=3", "hp=5", "hp=5")]
    [InlineData("s{y=2}", "s{x=1}", "s{y=2 x=1}")]
    [InlineData("", "s{x=1}", "s{x=1}")]
    [InlineData("a=1 b=2", "b=f3", "Incompatible types Int32 and Single for key [b]")]
    [InlineData("a=1", "a{b=1}", "Incompatible types Int32 and DataDictionary for key [a]")]
    public void PartialUpdate_NewAndExistingKeys_AreMerged(string target, string update, string expected)
    {
        var data = Settings.Parse(target);
        // The expected text is either the merged dictionary or the message of the exception, so
        // one table covers both outcomes. Inner dictionaries merge key by key: s{y=2} updated with
        // s{x=1} keeps y and gains x. A key that exists with another value type is refused, even
        // between Int32 and Single.
        Assert.Equal(expected, Settings.ResultOf(data, () => CommonUtils.PartialUpdateHashtable(data, Settings.Parse(update))));
    }

    [Theory]
    [InlineData("s{x=1 y=2}", "s{x=0}", "s{y=2}", "s{y=2}")]
    [InlineData("s{}", "s{x=0}", "s{}", "s{}")]
    [InlineData("s{x=1} t=1", "s=0", "t=1", "t=1")]
    [InlineData("s{x=1}", "s{}", "s{x=1}", "s{x=1}")]
    [InlineData("t=1", "s{x=0} t=0", "Target hashtable doesn't contain an inner hashtable for key [s]", "")]
    public void PartialRemove_NestedKeys_AreRemoved(string target, string removal, string strict, string tolerant)
    {
        // Strict and tolerant mode run on the same rows. The target is parsed anew for each,
        // because the removal works on the dictionary itself and the first run would spoil the
        // second.
        foreach (var (accept, expected) in new[] { (false, strict), (true, tolerant) })
        {
            var data = Settings.Parse(target);
            // Values in the removal don't have to match: x=0 removes x=1. An emptied inner
            // dictionary stays as s{}, and an empty one in the removal takes nothing away. The
            // modes differ in the last row, where s is missing from the target: strict mode
            // reports it, while tolerant mode passes over it and still removes t.
            Assert.Equal(expected, Settings.ResultOf(data,
                () => CommonUtils.PartialRemoveFromHashtable(data, Settings.Parse(removal), accept)));
        }
    }

    [Theory]
    [InlineData("a{b{}} c=1", "c=1", false)]
    [InlineData("a{} b{c{} d{e{}}}", "", true)]
    [InlineData("a{b{} c=1} d{}", "a{c=1}", false)]
    public void Prune_EmptyInnerDictionaries_AreRemoved(string target, string expected, bool empty)
    {
        var data = Settings.Parse(target);
        // The result tells whether the whole dictionary has ended up empty, not whether something
        // was removed. In the second row e goes first, which empties d and then b, so pruning has
        // to work from the innermost level outwards. The first row loses a but keeps c, and so
        // returns false.
        Assert.Equal(empty, CommonUtils.PruneEmptyDictionaries(data));
        Assert.Equal(expected, Settings.Text(data));
    }

    [Fact]
    public void DataDictionary_ValueReplaced_KeepsOrderAndTypes()
    {
        var data = Settings.Parse("b=1 a=f2 c{d=3}");
        // Replacing a value must leave its key in place, since the key order is compared next.
        data["b"] = 4;
        Assert.Equal(["b", "a", "c"], data.Keys);
        Assert.Equal((4, 2f, 3),
            (data.GetDataValue<int>("b"), data.GetDataValue<float>("a"), data.GetDataValue<DataDictionary>("c").GetDataValue<int>("d")));
        // The stored type must match exactly. The float under a isn't converted to int, and a
        // missing key throws instead of giving a default value.
        Assert.Throws<InvalidCastException>(() => data.GetDataValue<int>("a"));
        Assert.Throws<KeyNotFoundException>(() => data.GetDataValue<int>("x"));
    }

    [Fact]
    public void PartialUpdate_AppliedTwice_HasSameResult()
    {
        DataDictionary data = Settings.Parse("a=1"), update = Settings.Parse("s{x=1 t{y=2}}");
        CommonUtils.PartialUpdateHashtable(data, update);
        // The first call adds s as a new key, while the second finds s, x and t in place and has
        // to merge level by level. Both ways must give the same text.
        CommonUtils.PartialUpdateHashtable(data, update);
        Assert.Equal("a=1 s{x=1 t{y=2}}", Settings.Text(data));
    }

    [Fact]
    public void DeepCopy_AllValueTypes_SharesNothing()
    {
        // One value for each type that the copy supports. The type name serves as the key below,
        // so two values of the same type would overwrite each other and leave one untested.
        object[] values =
        [
            1, 2L, (byte)3, (short)4, true, 5f, "six", new[] { 7 }, new[] { 8f }, new byte[] { 9 }, new[] { true }, new[] { 10L },
            new Dictionary<int, byte> { [11] = 0 }, new DataDictionary { ["x"] = 12 },
        ];
        var data = new DataDictionary();
        foreach (object value in values)
            data[value.GetType().Name] = value;

        var copy = HashtableFunctions.DeepCopyHashTable(data);
        Assert.Equal(data.Keys, copy.Keys);
        foreach (var (key, value) in data)
        {
            Assert.Equal(value, copy[key]);
            Assert.Equal(value!.GetType(), copy[key]!.GetType());
            // Strings can't be changed and value types are boxed, so sharing them does no harm.
            // Arrays and dictionaries must be new instances, or a change to the copy would show in
            // the source. The key is passed as the message, to name the type that failed.
            Assert.True(value is string or ValueType || !ReferenceEquals(value, copy[key]), key);
        }
        // The target already holds these keys, and copying into it must throw instead of
        // overwriting them.
        Assert.Throws<ArgumentException>(() => HashtableFunctions.DeepCopyHashTable(data, copy));
        // Version stands for any type the copy doesn't know. It must be refused by name, not
        // passed on as a shared reference.
        data["odd"] = new Version();
        var error = Assert.Throws<ArgumentException>(() => HashtableFunctions.DeepCopyHashTable(data));
        Assert.Equal("Type not handled in deepcopy hash table types Version", error.Message);
    }

    [Fact]
    public void SubDictionary_PathOfKeys_IsFound()
    {
        var data = Settings.Parse("a{b{c=1}} d=2");
        Assert.True(HashtableFunctions.TryGetSubDictionary(out var inner, data, ["a", "b"]));
        Assert.Equal("c=1", Settings.Text(inner));
        // An empty path leads to the dictionary itself, so it counts as found.
        Assert.True(HashtableFunctions.ContainsSubDictionary(data, []));
        Assert.False(HashtableFunctions.ContainsSubDictionary(data, ["a", "x"]));
        // A missing key gives false, but a key on the path that holds something other than a
        // dictionary throws, as d holds an integer.
        Assert.Throws<InvalidCastException>(() => HashtableFunctions.ContainsSubDictionary(data, ["d"]));
        Assert.Empty(HashtableFunctions.GetSettingsSubDictionary(data, ["x"]));
        // The path runs from the outermost key to the innermost, and the changed value ends up
        // inside the last one.
        Assert.Equal("a{b{c=3}}", Settings.Text(HashtableFunctions.CreateDictionaryUpdate("c", 3, ["a", "b"])));
        Assert.Equal("\n+ a\n + b\n  - [c, 1]\n- [d, 2]\n", HashtableFunctions.PrettyString(data));
    }

    [Fact]
    public void RunTimeData_Reset_RestoresInitialValues()
    {
        var avatar = ObjectKinds.Of(WorldObjectType.PlayModeAvatar).GetRuntimeVariables();
        ((DataDictionary)avatar["currentItem"]!)["type"] = 10;
        ((DataDictionary)avatar["modifiers"]!)["speed"] = 1;
        avatar["health"] = 3f;
        avatar["OriginalId"] = 7;
        var worldObject = new QBWorldObject { WorldObjectType = WorldObjectType.PlayModeAvatar, RunTimeData = avatar };
        // The reset works in place on the dictionary held by avatar. Health returns from 3 to 100
        // and the item type from 10 to 5, while the speed in modifiers and the added OriginalId
        // survive.
        worldObject.ResetRunTimeData();
        Assert.Equal(
            "health=f100 maxHealth=100 shield=f0 isFiring=False modifiers{speed=1} currentItem{type=5} lineOfFire{} " +
            "invulnerable=False seat=-1 spawnRoleModeType=4 headRotationYaw=f0 headRotationPitch=f0 pointRotationYaw=f0 " +
            "pointRotationPitch=f0 size=f1 emote=0 animation{state=Idle timeStamp=0} OriginalId=7",
            Settings.Text(avatar));

        Assert.Empty(ObjectKinds.Of(WorldObjectType.CubeModelPrototypeTerrain).GetRuntimeVariables());
        var jetPack = new QBWorldObject { WorldObjectType = WorldObjectType.JetPack, RunTimeData = new() { ["jetMode"] = 2 } };
        Assert.Throws<ArgumentException>(jetPack.ResetRunTimeData);
    }
}
