/*
 * Checks the limited values, skills, vehicle settings, boosters and game options that are stored
 * as nested dictionaries. Prototype trees supply the names, defaults and limits; managers combine
 * them with stored data into trees of active and available settings. Edits go through
 * SettingsReporter, which changes the local data at once and sends the collected changes on
 * Submit. The tests mostly compare whole trees as text, so the order of the entries matters too.
 */
namespace Pavuro.Model.Tests;

public class SettingsTest
{
    /// <summary>
    /// These prototype trees are shared by the tests of this class, so a test that wants to change
    /// a value must work on a deep copy.
    /// </summary>
    static readonly PavuroSettingsCollectionBase avatar = AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar);
    static readonly PavuroSettingsCollectionBase hover = AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.HoverCraft);

    [Fact]
    public void SettingValue_OutOfRange_IsLimited()
    {
        // The constructor rejects a value outside the limits, while a later assignment moves it to
        // the nearest limit. Assert.Throws accepts only the exact exception type, not a derived
        // one.
        Assert.Equal("value > maxVal", Assert.Throws<ArgumentException>(() => new PavuroSettingNumeric<int>(250, 20, 200)).Message);
        Assert.Equal("value <minVal", Assert.Throws<ArgumentException>(() => new PavuroSettingEnum(-1, 0, 2)).Message);
        Assert.Throws<ArgumentException>(() => new PavuroSettingNumeric<float>(float.NaN, 0, 500));

        var whole = new PavuroSettingNumeric<int>(100, 20, 200);
        // An assignment expression returns the assigned number, not the stored one, so the second
        // Select reads the property. LINQ runs both steps for one value before the next, so 250 is
        // read back as 200 before -5 is written.
        Assert.Equal([200, 20, 150], new[] { 250, -5, 150 }.Select(value => whole.NumericValue = value).Select(_ => whole.NumericValue));
        Assert.Equal("Value 150. min 20. max 200.", whole.ToString());
        // NaN can't be compared with the limits. The constructor above throws for it, but the
        // assignment stores 0 here, which is the minimum.
        var real = new PavuroSettingNumeric<float>(20, 0, 500) { NumericValue = float.NaN };
        Assert.Equal(0f, real.Value);

        // Each write raises the event, even without a change.
        int notifications = 0;
        var flag = new PavuroSettingBoolBase("flag", true, null);
        flag.OnValueChange += _ => notifications++;
        flag.ValueBool = true;
        flag.ValueBool = false;
        Assert.Equal(2, notifications);
    }

    /// <summary>
    /// The SuperSpeed rows fit half a point per unit from 100, rounded down: 101 gives 0.5 and so
    /// 0, 99 gives -0.5 and so -1. The OxygenSupply rows fit a tenth of a point per unit above 20
    /// and half a point below: 35 gives 1.5 and so 2, 45 gives 2.5 and also 2, 5 gives -7.5 and so
    /// -8.
    /// </summary>
    [Theory]
    [InlineData("SuperSpeed=150", "SuperSpeed=150 points 25")]
    [InlineData("SuperSpeed=20", "SuperSpeed=20 points -40")]
    [InlineData("SuperSpeed=99", "SuperSpeed=99 points -1")]
    [InlineData("SuperSpeed=101", "SuperSpeed=101 points 0")]
    [InlineData("MaxHealth=1", "MaxHealth=1 points -99")]
    [InlineData("MaxHealth=150", "MaxHealth=150 points 25")]
    [InlineData("DamageReduction=80", "DamageReduction=80 points 240")]
    [InlineData("SlowFall=21", "SlowFall=21 points 10")]
    [InlineData("FrictionMultiplier=25", "FrictionMultiplier=25 points -3")]
    [InlineData("FrictionMultiplier=50", "FrictionMultiplier=50 points -5")]
    [InlineData("FrictionMultiplier=100", "FrictionMultiplier=100 points -10")]
    // Halves are rounded to the even number.
    [InlineData("OxygenSupply=f25", "OxygenSupply=f25 points 0")]
    [InlineData("OxygenSupply=f35", "OxygenSupply=f35 points 2")]
    [InlineData("OxygenSupply=f45", "OxygenSupply=f45 points 2")]
    [InlineData("OxygenSupply=f5", "OxygenSupply=f5 points -8")]
    [InlineData("OxygenSupply=f500", "OxygenSupply=f500 points 48")]
    [InlineData("DoubleJump=True UnableToEquipWeapons=True", "DoubleJump=True UnableToEquipWeapons=True points 50")]
    [InlineData("DoubleJump=False", "DoubleJump=False points 0")]
    [InlineData("", " points 0")]
    [InlineData("SuperSpeed=250", "value > maxVal")]
    [InlineData("SuperSpeed=f150", "InvalidCastException")]
    [InlineData("SuperSpeed{x=1}", "InvalidCastException")]
    [InlineData("Size=1", "KeyNotFoundException")]
    public void Skills_Stored_AreValidatedAndPriced(string stored, string expected)
    {
        var data = Settings.Parse($"name=Runner AvatarSettings{{{stored}}}");
        // Kept to prove that neither the check nor the pricing writes to the stored data. A value
        // out of range is rejected, not corrected in place.
        string before = Settings.Text(data), result;
        try
        {
            PavuroSettingTools.EnforceSettingsConstraints(AttributeSettingWoType.Avatar, data);
            var skills = Manager(data).Settings!;
            result = $"{Stored(skills)} points {skills.Children.Values.Sum(skill => ((IAttributeSetting)skill).AttributeValue)}";
        }
        catch (Exception error)
        {
            // Limit errors are compared by message. A wrong type or an unknown name raises an
            // exception of another kind, which is compared by its type name.
            result = error is ArgumentException ? error.Message : error.GetType().Name;
        }
        Assert.Equal(expected, result);
        Assert.Equal(before, Settings.Text(data));
    }

    [Fact]
    public void Skills_NotStored_AreAvailable()
    {
        // Serves both as the expected text and as stored data, so its order and number formats
        // must match the prototypes exactly.
        const string All =
            "SuperSpeed=100 DoubleJump=True EndlessAmmo=True OxygenSupply=f20 MaxHealth=100 DamageReduction=20 JumpHeight=100 SlowFall=50 " +
            "CanWallJumpAnySurface=True FrictionMultiplier=50 BreathesWater=True UnableToEquipWeapons=True UnableToCollectModifierPickups=True";
        var manager = Manager(Settings.Parse("name=Runner"));
        Assert.Null(manager.Settings);
        Assert.Equal(All, Stored(manager.AvailableAttributeSettings));
        // A stored skill leaves the available ones by its name, even though its value 150 differs
        // from the default 100. The range cuts the first entry off the expected text.
        Assert.Equal(All["SuperSpeed=100 ".Length..],
            Stored(Manager(Settings.Parse("AvatarSettings{SuperSpeed=150}")).AvailableAttributeSettings));
        Assert.Empty(Manager(Settings.Parse($"AvatarSettings{{{All}}}")).AvailableAttributeSettings.Children);
        // Building the managers must not have taken skills out of the shared prototype.
        Assert.Equal(All, Stored(avatar));
    }

    /// <summary>
    /// Adding RocketType is refused while HoverSpeed is present without it. Changing a RocketType
    /// that is already there is accepted, and HoverJump does not block it.
    /// </summary>
    [Theory]
    [InlineData("HoverSpeed=5", "RocketType=1", false)]
    [InlineData("HoverSpeed=5", "HoverSpeed=7", true)]
    [InlineData("HoverSpeed=5", "HoverJump=True", true)]
    [InlineData("HoverSpeed=5 RocketType=0", "RocketType=2", true)]
    [InlineData("HoverJump=True", "RocketType=2", true)]
    public void ValidateUpdate_ExclusiveSettings_AreRejected(string present, string change, bool valid)
    {
        Assert.Equal(valid, AttributeSettingsValidation.ValidateUpdate(Tree(change), Tree(present)));
        // With no present settings there is nothing to conflict with, so the change is valid. A
        // missing change is an error instead.
        Assert.True(AttributeSettingsValidation.ValidateUpdate(Tree(change), null));
        Assert.Throws<ArgumentException>(() => AttributeSettingsValidation.ValidateUpdate(null, Tree(present)));

        // The change and the present settings are built from the same prototype, so both have the
        // full path from the root that the comparison needs.
        static PavuroSettingsCollectionBase? Tree(string settings) => PavuroSettingTools.CreateFromValues(
            Settings.Parse($"HoverSettings{{HoverSubSettings{{{settings}}}}}"), hover,
            AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings);
    }

    [Fact]
    public void SettingNode_InTree_ReturnsPathFromRoot()
    {
        var group = (PavuroSettingsCollectionBase)hover.Children["HoverSubSettings"];
        var rocket = (AttributeSettingEnum)group.Children["RocketType"];
        // For a leaf the subtree is the path down to it. For a group, GetSettingBranch stops at
        // the group itself, while GetSubTree also includes its children.
        Assert.Equal("HoverSettings{HoverSubSettings{RocketType=0}}", Settings.Text(PavuroSettingTools.GetSubTree(rocket)));
        Assert.Equal("HoverSettings{HoverSubSettings{}}", Settings.Text(PavuroSettingTools.GetSettingBranch(group)));
        Assert.Equal(
            "HoverSettings{HoverSubSettings{HoverSpeed=5 HoverJump=True RocketType=0}}",
            Settings.Text(PavuroSettingTools.GetSubTree(group)));
        Assert.Same(hover, PavuroSettingTools.GetRoot(rocket));
        Assert.Equal(10, rocket.AttributeValue);

        // The 9 written to the copy is limited to 2, and the shared prototype must still hold 0
        // afterwards.
        var copy = PavuroSettingTools.CreateDeepCopy(hover, AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings);
        ((AttributeSettingEnum)((PavuroSettingsCollectionBase)copy.Children["HoverSubSettings"]).Children["RocketType"]).EnumValue = 9;
        Assert.Equal("HoverSubSettings{HoverSpeed=5 HoverJump=True RocketType=2}", Stored(copy));
        Assert.Equal(0, rocket.EnumValue);
    }

    /// <summary>
    /// A booster with all three values is only active. One that has just sk counts as active and is
    /// also listed as inactive. Unstored boosters are listed in the order of the prototypes.
    /// </summary>
    [Theory]
    [InlineData("name=A", "", "PoisonResist JumpPower Speed Health GameCoinBoost Ammo XRayVision")]
    [InlineData("GameBoosterPrototypeSetting{Speed{gsk=20 tsk=600 sk=30}}", "Speed",
        "PoisonResist JumpPower Health GameCoinBoost Ammo XRayVision")]
    [InlineData("GameBoosterPrototypeSetting{Speed{sk=30}}", "Speed", "PoisonResist JumpPower Speed Health GameCoinBoost Ammo XRayVision")]
    public void Boosters_Stored_AreActive(string stored, string active, string inactive)
    {
        var manager = new GameBoosterSettingsManager(Settings.Parse(stored));
        Assert.Equal(active, Names(manager.ActiveSettingsList));
        Assert.Equal(inactive, Names(manager.InactiveGameBoosterSettingsList));

        static string Names(List<GameBoosterSettingWithGoldSetting> boosters) => string.Join(' ', boosters.Select(booster => booster.Key));
    }

    [Fact]
    public void Booster_IncompleteOrOutOfRange_Throws()
    {
        // Taking the names from the prototypes makes every booster active, which leaves the
        // inactive collection null but its list empty.
        string[] names = [.. GameBoosterPrototypeSettingsManager.CreateGameBoosterSettingPrototypes().Children.Keys];
        var all = GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet(names);
        var manager = new GameBoosterSettingsManager(all);
        Assert.Equal(7, manager.ActiveSettingsList.Count);
        Assert.Null(manager.InactiveGameBoosterSettings);
        Assert.Empty(manager.InactiveGameBoosterSettingsList);
        foreach (var booster in manager.ActiveSettingsList)
            booster.Validate();

        // The result follows the order of the requested names, not that of the prototypes, where
        // Speed comes before Ammo. The type of sk depends on the booster: a bool for Ammo, an int
        // for Speed.
        Assert.Equal(
            "GameBoosterPrototypeSetting{Ammo{gsk=10 tsk=600 sk=True} Speed{gsk=10 tsk=600 sk=10}}",
            Settings.Text(GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet(["Ammo", "Speed"])));
        Assert.Throws<KeyNotFoundException>(() => GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet(["Luck"]));
        // Reading ActiveSettings belongs to the checked action, so the test passes whether the
        // limits are checked on construction or on reading.
        foreach (string wrong in new[] { "gsk=60", "tsk=300" })
            Assert.Throws<ArgumentException>(() =>
                new GameBoosterSettingsManager(Settings.Parse($"GameBoosterPrototypeSetting{{Speed{{{wrong}}}}}")).ActiveSettings);

        // A booster without children can be created, and only Validate reports what is missing.
        // AddChild checks the key of the child at once.
        var incomplete = new GameBoosterSettingWithGoldSetting("Speed", null);
        Assert.Equal("Missing settingKey", Assert.Throws<ArgumentException>(incomplete.Validate).Message);
        var error = Assert.Throws<ArgumentException>(() => incomplete.AddChild(new PavuroSettingBoolBase("price", true, incomplete)));
        Assert.Equal("Only child with setting key is accepted", error.Message);
    }

    /// <summary>
    /// A missing root and an empty root both lead to the default True. Only a stored value
    /// overrides it.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("GameOptionsRoot{}", true)]
    [InlineData("GameOptionsRoot{AllowRevive=False}", false)]
    public void GameOption_NotStored_UsesDefault(string stored, bool revive)
    {
        var option = Assert.IsType<PavuroSettingBoolBase>(Assert.Single(new GameOptionSettingsManager(Settings.Parse(stored)).GetOptions));
        Assert.Equal(("AllowRevive", revive), (option.Key, option.ValueBool));
    }

    /// <summary>
    /// A later change withdraws a pending removal of the same name, as in "-a +a=2". A later
    /// removal does not withdraw a pending change: "+b=2 -b" sends both. This is why updates can go
    /// out before removals and still give the right final data.
    /// </summary>
    [Theory]
    // Steps: +name=value changes, -name removes, ! submits. Then the sent changes, and the object's final data.
    [InlineData("+b=2 +c=3 ! !", "update s{b=2 c=3}", "s{a=1 b=2 c=3}")]
    [InlineData("-a ! +a=2 !", "remove s{a=0}; update s{a=2}", "s{a=2}")]
    [InlineData("+b=2 -a -b !", "update s{b=2}; remove s{a=0 b=0}", "s{}")]
    [InlineData("-a +a=2 !", "update s{a=2}", "s{a=2}")]
    [InlineData("+b=2 -a -b +a=3 -x !", "update s{b=2 a=3}; remove s{b=0 x=0}", "s{a=3}")]
    public void SettingsReporter_SeveralEdits_SendsThemOnSubmit(string steps, string expected, string data)
    {
        var worldObject = new QBWorldObject { Id = 5, Data = Settings.Parse("s{a=1}") };
        // Changed only by the two callbacks below, so it shows what a receiver of the sent changes
        // ends up with.
        DataDictionary server = Settings.Parse("s{a=1}");
        var sent = new List<string>();
        var reporter = new SettingsReporter(
            worldObject,
            (id, change) =>
            {
                // Turned into text right away, so the record can't change if the reporter reuses
                // the dictionary.
                sent.Add($"update {Settings.Text(change)}");
                CommonUtils.PartialUpdateHashtable(server, change);
            },
            (id, removal) =>
            {
                sent.Add($"remove {Settings.Text(removal)}");
                CommonUtils.PartialRemoveFromHashtable(server, removal);
            });
        foreach (string step in steps.Split(' '))
        {
            // A removal names its entries with the value 0, although a holds 1. Only the name
            // decides what is removed.
            if (step[0] == '+')
                reporter.OnValueChange(Settings.Parse($"s{{{step[1..]}}}"));
            else if (step[0] == '-')
                reporter.OnValueRemoved(Settings.Parse($"s{{{step[1..]}=0}}"));
            else
                reporter.Submit();
        }
        Assert.Equal(expected, string.Join("; ", sent));
        Assert.Equal(data, Settings.Text(worldObject.Data));
        // Sorted by name because removing and adding an entry again may place it differently in
        // the two dictionaries.
        Assert.Equal(worldObject.Data.OrderBy(entry => entry.Key), server.OrderBy(entry => entry.Key));
    }

    [Fact]
    public void SettingsReporter_Edit_NotifiesListenersAndServer()
    {
        var worldObject = new QBWorldObject { Id = 5, Data = Settings.Parse("AvatarSettings{SuperSpeed=150 SlowFall=50}") };
        var notifications = new List<string>();
        var reporter = new SettingsReporter(worldObject, (id, change) => notifications.Add($"{id} gets {Settings.Text(change)}"),
            (id, _) => notifications.Add($"{id} loses"));
        // Local listeners hear of each edit when it is made, before Submit calls the two callbacks
        // above.
        reporter.OnValueChangedLocal += change => notifications.Add(Settings.Text(change));
        reporter.OnValueRemovedLocal += removal => notifications.Add("no " + Settings.Text(removal));
        var manager = new AttributeSettingsManager(worldObject.Data, AttributeSettingWoType.Avatar, reporter);

        var speed = (AttributeSettingInt)manager.Settings!.Children["SuperSpeed"];
        // The value is limited to 200, and that limited value must reach the data, the listeners
        // and the server.
        speed.NumericValue = 500;
        manager.UpdateSetting(speed);
        Assert.Equal("AvatarSettings{SuperSpeed=200 SlowFall=50}", Settings.Text(worldObject.Data));
        // Passing the root removes all its skills but leaves the empty AvatarSettings entry in the
        // data.
        manager.RemoveAvatarSetting(manager.Settings);
        manager.Submit();
        Assert.Equal("AvatarSettings{}", Settings.Text(worldObject.Data));
        // Both local notices come first. On Submit the update is still sent although its skill was
        // removed afterwards, and the removal follows it.
        Assert.Equal(
            ["AvatarSettings{SuperSpeed=200}", "no AvatarSettings{SuperSpeed=200 SlowFall=50}",
                "5 gets AvatarSettings{SuperSpeed=200}", "5 loses"],
            notifications);
    }

    /// <summary>
    /// The reporter gets the same data as the manager, and its callbacks do nothing because these
    /// tests only look at local results.
    /// </summary>
    static AttributeSettingsManager Manager(DataDictionary data) =>
        new(data, AttributeSettingWoType.Avatar, new SettingsReporter(new() { Data = data }, (_, _) => { }, (_, _) => { }));

    /// <summary>The values of a tree, without its root.</summary>
    static string Stored(PavuroSettingsCollectionBase root) =>
        Settings.Text((DataDictionary)PavuroSettingTools.PavuroSettingsToDictionary(root)[root.Key]!);
}
