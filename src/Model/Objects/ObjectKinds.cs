/*
 * Maps each type of world object, and for blueprints also the blueprint type, to one ObjectKind
 * with its connectors, interaction flags, default settings, starting runtime values and parts. The
 * tables are built once, before first use: the family arrays come first, then they are joined into
 * a dictionary keyed by both types, and from that an array indexed by type number is filled.
 * Callers ask Of, which reads the array when no blueprint type is given and the dictionary
 * otherwise, or they go through All. Static fields are set in the order of the text, so a field
 * must stand below those it reads. A listed kind is one object that all callers share.
 */
using static Pavuro.Model.Connectors;
using static Pavuro.Model.InteractionFlags;
using static Pavuro.Model.ObjectKind;
using static Pavuro.Model.WorldObjectType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>
/// The kinds of world objects, as numbered in stored worlds. Each has an entry in <see cref="ObjectKinds"/>. Missing numbers up to 189 are
/// reserved; new kinds use the next number from 190.
/// </summary>
public enum WorldObjectType
{
    /// <summary>
    /// Zero is also the default of the enum, so a type that was never set reads as an avatar and
    /// not as an unknown kind. Code that must tell the two apart needs its own check.
    /// </summary>
    PlayModeAvatar = 0,
    CubeModel = 1,
    PointLight = 2,
    /// <summary>
    /// Listed with an output but without Logic or a DefaultInput, unlike TriggerCube and
    /// PressurePlate, which keep their state under "triggerBoxState" and have a SwitchLogic that is
    /// given the same key.
    /// </summary>
    TriggerBox = 3,
    Mover = 4,
    Path = 5,
    PathNode = 6,
    SpawnPoint = 7,
    CubeModelPrototypeTerrain = 8,
    Group = 9,
    Action = 10,
    BlueprintActivator = 11,
    ParticleEmitter = 12,
    SoundEmitter = 13,
    BlueprintFire = 14,
    BlueprintSmoke = 15,
    BlueprintExplosion = 16,
    Flag = 17,
    TestLogicCube = 18,
    Battery = 19,
    ToggleBox = 20,
    Negate = 21,
    And = 22,
    Explosives = 23,
    TextMsg = 24,
    Fire = 25,
    Smoke = 26,
    /// <summary>
    /// Its settings and its runtime value use different units: the default "time" of 1 and
    /// "duration" of 1 are seconds, thus 1000 ms each, while "cT" is in ms of logic time. Code that
    /// compares them must convert first. ShootableButton uses the same key with the same starting
    /// value of -1.
    /// </summary>
    TimeTrigger = 27,
    /// <summary>
    /// One end of a teleporter. BlueprintType.Teleporter is the pair, whose parts "teleporter1" and
    /// "teleporter2" are both of this type. The conditions for players, such as team and level, are
    /// flags of the single end and not of the pair.
    /// </summary>
    Teleporter = 28,
    Goal = 29,
    PickupItemHealthPack = 30,
    PickupItemCenterGun = 31,
    CubeModelTerrainFineGrained = 32,
    PressurePlate = 33,
    PickupItemImpulseGun = 34,
    PickupItemBazookaGun = 35,
    PickupItemRailGun = 36,
    PickupItemSpawner = 37,
    Skybox = 38,
    SpawnPointRed = 39,
    SpawnPointGreen = 40,
    SpawnPointYellow = 41,
    SpawnPointBlue = 42,
    /// <summary>
    /// Has an input and links to objects, but no Logic entry, so its state isn't computed by a
    /// logic object from this table as with the gates. DefaultInput is true, which is the input it
    /// gets while nothing is linked to it.
    /// </summary>
    ModelToggle = 43,
    WaterPlane = 44,
    /// <summary>
    /// The type alone doesn't identify a blueprint. Nine entries share this number and differ by
    /// BlueprintType, for example (Blueprint, Rotator) and (Blueprint, Body). Of with this type and
    /// no blueprint type returns the plain entry from the building family, which has no named parts
    /// or settings.
    /// </summary>
    Blueprint = 45,
    PulseBox = 46,
    RandomBox = 47,
    SentryGun = 48,
    CollectibleItem = 49,
    /// <summary>
    /// A stop of a moving platform. The group names its nodes "1" and "2", and the keys of its
    /// "NextNodeMap" are these names: "1" leads to 2 and "2" leads to 1. With "StartNode" 1 the
    /// default route is 1, 2, 1 and so on. A renamed part or a further node needs a matching change
    /// in the map.
    /// </summary>
    MovingPlatformNode = 50,
    WaterPlanePreset = 51,
    LightPreset = 52,
    Ghost = 53,
    PickupCubeGun = 54,
    CheckPoint = 55,
    HoverCraft = 56,
    /// <summary>
    /// "RespawnInterval" is a setting here, so each spawner can have its own: 10,000 ms is 10
    /// seconds by default, and the upper limit of 600,000 ms is 10 minutes. AdvancedGhost and
    /// SentryGun instead have a RespawnInterval on the kind itself, which is the same for all
    /// objects of that kind.
    /// </summary>
    WorldObjectSpawnerVehicle = 57,
    MonoPlane = 58,
    JetPack = 59,
    RoundCube = 60,
    /// <summary>
    /// "Lives" is only in OptionalSettings and has no default or range in this table, so code that
    /// reads it must cope with worlds where it is absent. "Radius" and "Speed" are ordinary
    /// settings with defaults of 10 and 20.
    /// </summary>
    AdvancedGhost = 61,
    HamsterWheel = 62,
    KillLimit = 63,
    OculusKillLimit = 64,
    /// <summary>
    /// Its "currentValue" is tied to the setting "startingValue" by name instead of having a number
    /// of its own, so a cube set to 12 begins at 12 and not at the default of 5. If the setting is
    /// renamed, the name passed to As must change too.
    /// </summary>
    CountingCube = 65,
    /// <summary>
    /// The numbers jump from 65 to 130. The lookup array still has a slot for each number between
    /// them, filled with a kind that has default values, so that a stored number from the gap, such
    /// as 100, gets an answer and no exception.
    /// </summary>
    GamePoint = 130,
    /// <summary>
    /// The default rewards are equal to the upper limits in the validation text: 50, 100 and 200
    /// for the three tiers, each with a minimum of 10. Both are plain JSON text that the compiler
    /// doesn't compare, so a change to one has to be checked against the other by hand.
    /// </summary>
    GamePassProgressionDataObject = 131,
    BuildModeAvatar = 133,
    /// <summary>
    /// The range of its "team" setting runs from 0 to the number of QBTeam.None, which is also the
    /// default. This relies on None having the highest number among the teams: a team numbered
    /// above it would fall outside the range. The body is a part, named by BodyIdKey, of the
    /// blueprint type Body.
    /// </summary>
    AvatarSpawnRoleCreator = 134,
    GameOptionsDataObject = 135,
    CameraSettings = 145,
    GravityCube = 146,
    GameCoin = 148,
    GameCoinChest = 149,
    Theme = 150,
    ShrinkGun = 160,
    /// <summary>
    /// Its optional settings are named after the members of QBTeam through nameof. Renaming a
    /// member there therefore also renames the setting, and worlds that stored the old name would
    /// no longer match. A further team has to be added to that list by hand.
    /// </summary>
    TeamEditor = 161,
    TriggerCube = 162,
    CollectTheItemCollectableInstance = 164,
    ShootableButton = 165,
    /// <summary>
    /// The key "a" occurs twice in its entry, in RuntimeData and as an argument of SwitchLogic, and
    /// "beginActivated" occurs as setting, as starting value and as argument. They are joined only
    /// by their text, so they must be changed together or the lever loses its state or its starting
    /// position.
    /// </summary>
    UseLever = 166,
    CollectTheItemDropOff = 167,
    CollectTheItemCollectable = 168,
    /// <summary>
    /// The top of a nested object: it contains the drop-off and the collectable, the collectable
    /// contains the instance, and drop-off and instance each contain a cube model. The collectable
    /// has no settings of its own. Its SettingsPart names "CollectableInstance", so its settings
    /// come from that part, where "hasIndicator" is defined. That name has to match the name in
    /// Parts.
    /// </summary>
    CollectTheItem = 169,
    WindTurbine = 170,
    GlobalSoundEmitter = 171,
    TimeAttackFlag = 180,
    /// <summary>
    /// The highest number, so it sets the size of the lookup array: 181 + 1 = 182 slots, from 0 to
    /// 181. A new kind with number 190 would extend it to 191 slots, and 182 to 189 would be filled
    /// with default kinds. Very large numbers would waste memory for the same reason.
    /// </summary>
    GamePointChest = 181,
}

/// <summary>The kind of a blueprint in the client: the value "ClientSideType" in its "BlueprintData".</summary>
public enum BlueprintType : byte
{
    /// <summary>
    /// Used for two cases: each kind that isn't a blueprint, and a blueprint without a more
    /// specific entry. Of takes its fast path through the array only for this value.
    /// </summary>
    None = 0,
    Movable = 7,
    Body = 8,
    Teleporter = 9,
    /// <summary>
    /// A group of the gun and a cube model that can be edited. The input for logic signals, the
    /// health and the "beamType" belong to the part of type WorldObjectType.SentryGun. The group
    /// only adds its own interaction flags, so changes to how the gun behaves belong in the entry
    /// of the part.
    /// </summary>
    SentryGun = 10,
    MovingPlatform = 11,
    /// <summary>
    /// Holds a platform and its two nodes. The speed that players can set is stored in the part of
    /// blueprint type MovingPlatform, which SettingsPart selects by the name "Platform", while the
    /// route between the nodes is stored in the group.
    /// </summary>
    MovingPlatformGroup = 12,
    Rotator = 13,
    Ghost = 14,
}

/// <summary>All kinds of world objects, with the data that client, server and tools share, sorted by families.</summary>
public static class ObjectKinds
{
    /// <summary>
    /// HasSettings isn't derived from the Settings of a kind and has to be chosen by hand. Negate,
    /// And and RandomBox have none and use Gate, while ToggleBox has "once" and uses WithSettings.
    /// A kind can also list settings without the flag, as LightPreset and the ghosts do.
    /// </summary>
    const InteractionFlags Gate = Placed | CanResetLogic, WithSettings = Gate | HasSettings;
    /// <summary>
    /// Contains the same flags as WithSettings, but the effects use it and the logic kinds don't. A
    /// change to one of them leaves the other as it is, so decide whether both families are meant.
    /// </summary>
    const InteractionFlags Switched = Placed | HasSettings | CanResetLogic;
    const InteractionFlags Pickup = Placed | CanUseGameCoins | CanUseLevel | CanUseGameRank;
    /// <summary>
    /// For objects that stand for a rule of the game and not for something in play. These flags
    /// don't limit how many a world can have: TeamEditor, RoundCube and the two kill limits each
    /// set IsUnique as well, and a new rule must do the same if one is enough.
    /// </summary>
    const InteractionFlags Rule = Selectable | CanRotateY | HasSettings;
    /// <summary>
    /// Has the same three conditions for players as Pickup, coins, level and rank, but is based on
    /// Grouped instead of Placed. The vehicle spawner doesn't use it and lists its flags itself,
    /// without the rank.
    /// </summary>
    const InteractionFlags Vehicle = Grouped | CanUseGameCoins | CanUseLevel | CanUseGameRank;

    /// <summary>
    /// Objects that output or process logic signals. Times are seconds in settings, and ms of logic time in runtime values.
    /// </summary>
    static readonly ObjectKind[] logic =
    [
        new(Battery) { Connectors = Output, DefaultInput = true, Logic = () => new BatteryLogic() },
        new(Negate) { Connectors = Input | Output, DefaultInput = false, Logic = () => new NegateLogic(), Interaction = Gate,
            Documentation = Doc.Negate },
        new(And) { Connectors = Input | Output, DefaultInput = false, Logic = () => new AndLogic(), Interaction = Gate,
            Documentation = Doc.And },
        new(ToggleBox)
        {
            Connectors = Input | Output, DefaultInput = false, Logic = () => new ToggleLogic(), Interaction = WithSettings,
            Documentation = Doc.ToggleBox,
            Settings = { { "once", false, "Only once" } }, RuntimeData = { ["toggled"] = false },
        },
        new(PulseBox)
        {
            Connectors = Input | Output, DefaultInput = true, Logic = () => new PulseLogic(), Interaction = WithSettings,
            Documentation = Doc.PulseBox,
            Settings = { { "intervalOn", 0.5f, 0.1f, 1000, "Seconds on" }, { "intervalOff", 0.5f, 0.1f, 1000, "Seconds off" } },
            RuntimeData = { ["currentStartTime"] = 0 },
        },
        new(TimeTrigger)
        {
            // -1 while it isn't running.
            Connectors = Input | Output, DefaultInput = false, Logic = () => new TimerLogic(), Interaction = WithSettings,
            Documentation = Doc.TimeTrigger,
            Settings = { { "time", 1f, 0, 1000, "Delay in seconds" }, { "duration", 1f, 0.1f, 1000, "Duration in seconds" } },
            RuntimeData = { ["cT"] = -1 },
        },
        new(RandomBox)
        {
            Connectors = Input | Output, DefaultInput = false, Logic = () => new RandomLogic(), Interaction = Gate,
            Documentation = Doc.RandomBox,
            RuntimeData = { ["currentValue"] = 0, [LiveValue.Chance] = Chance },
        },
        new(CountingCube)
        {
            Connectors = Input | Output, DefaultInput = false, Logic = () => new CounterLogic(), Interaction = WithSettings,
            Documentation = Doc.CountingCube,
            Settings = { { "startingValue", 5, 1, 99, "Counts down from" }, { "reset", true, "Repeat" } },
            RuntimeData = { ["currentValue"] = As("startingValue") },
        },
        new(ModelToggle)
        {
            Connectors = Input | Objects, DefaultInput = true, GoesOnWithNewSettings = true, Interaction = WithSettings,
            Documentation = Doc.ModelToggle,
            Settings = { new("showOutline", false) { Label = "Show the outline of what is hidden", FormerValue = true } },
        },

        // Triggered by players. The server decides when.
        new(TriggerBox) { Connectors = Output, Height = 1 },
        new(PressurePlate)
        {
            Connectors = Output, DefaultInput = true, GoesOnWithNewSettings = true, Logic = () => new SwitchLogic("triggerBoxState"),
            Height = 0.2f, Documentation = Doc.PressurePlate,
            Interaction = WithSettings | CanUseGameCoins | CanUseLevel | CanUseStars | CanUseTeam | CanUseGameRank,
            Settings = { { "hide", false, "Players don't see it" } }, RuntimeData = { ["triggerBoxState"] = false },
        },
        new(TriggerCube)
        {
            Connectors = Output, DefaultInput = true, GoesOnWithNewSettings = true, Logic = () => new SwitchLogic("triggerBoxState"),
            Height = 1, Interaction = WithSettings | CanUseTeam, Documentation = Doc.TriggerCube,
            Settings = { { "scaleX", 2f, 0.5f, 20, "Width" }, { "scaleY", 2f, 0.5f, 20, "Height" }, { "scaleZ", 2f, 0.5f, 20, "Depth" } },
            RuntimeData = { ["triggerBoxState"] = false },
        },
        new(UseLever)
        {
            Connectors = Output, DefaultInput = true, Logic = () => new SwitchLogic("a", "beginActivated"), Documentation = Doc.Lever,
            Interaction = WithSettings | CanUseGameCoins | CanUseLevel | CanUseStars | CanUseGameRank,
            Settings = { { "beginActivated", false, "Starts switched on" } }, RuntimeData = { ["a"] = As("beginActivated") },
        },
        new(ShootableButton)
        {
            Connectors = Output, DefaultInput = false, Logic = () => new ButtonLogic(), Height = 1, Interaction = WithSettings,
            Documentation = Doc.ShootableButton,
            Settings = { { "duration", 1f, 0.5f, 30, "Duration in seconds" } }, RuntimeData = { ["cT"] = -1 },
        },
    ];

    /// <summary>Effects that logic signals control. Most of them are on while they have no links.</summary>
    static readonly ObjectKind[] effects =
    [
        Lamp(PointLight, Switched),
        Lamp(LightPreset, Placed | CanResetLogic),
        new(TextMsg)
        {
            Connectors = Input, DefaultInput = true, Height = 1, Interaction = Switched, Documentation = Doc.Text,
            Settings =
            {
                { "text", "test", "Text" },
                new("textSize", 0.2f, 0.1f, 0.4f)
                {
                    Label = "Size", ValueLabels = [(0.1f, "Small"), (0.2f, "Medium"), (0.3f, "Large"), (0.4f, "Huge")],
                },
            },
        },
        new(SoundEmitter)
        {
            Connectors = Input, DefaultInput = true, Interaction = Placed | HasSettings | Sounds, Documentation = Doc.SoundEmitter,
            Settings =
            {
                { "url", "AmbientAudio/Nature/pvo_amb_forest" }, { "volume", 1f, 0, 1, "Volume", 0.01f },
                { "pitch", 1f, 0.5f, 2, "Pitch", 0.01f }, { "loop", true },
                new("range", 1, 0, 2) { Label = "Range", ValueLabels = [(0, "Small"), (1, "Medium"), (2, "Large")] }, { "mute", false },
            },
        },
        new(GlobalSoundEmitter)
        {
            Interaction = Selectable | CanRotateY | HasSettings | GlobalSounds, IsUnique = true, Documentation = Doc.GlobalSoundEmitter,
            Settings =
            {
                { "url", "AmbientAudio/Music/pvo_mus_island" }, { "volume", 0.5f, 0, 1, "Volume", 0.01f },
                { "pitch", 1f, 0.5f, 2, "Pitch", 0.01f },
            },
        },
        new(Fire)
        {
            Connectors = Input, DefaultInput = true, Interaction = Switched, Documentation = Doc.Fire,
            Settings =
            {
                new("C", new[] { 1, 0.784314f, 0.509804f }, 0, 1) { Label = "Color", Darkest = 0.3f }, { "I", 5f, 1, 20, "Strength" },
            },
        },
        new(Smoke)
        {
            Connectors = Input, DefaultInput = true, Interaction = Switched, Documentation = Doc.Smoke,
            Settings =
            {
                { "color", new[] { 0.5f, 0.5f, 0.5f, 0.25f }, 0, 1, "Color" }, { "length", 6f, 1, 12, "Height" },
                { "wind", 0f, 0, 0.6f, "Wind", 0.01f },
            },
        },
        new(Explosives) { LaunchesPlayers = true, Connectors = Input, DefaultInput = false, Interaction = Placed | CanResetLogic,
            Documentation = Doc.Explosives },
    ];

    /// <summary>Objects that move by themselves, and those that move players. Directions are text such as "0 1 0".</summary>
    static readonly ObjectKind[] movers =
    [
        new(Blueprint, BlueprintType.Movable)
        {
            // By default it moves and doesn't turn: "Velocity" is "1 0 0" and "AngularSpeed" is 0.
            // Rotator is the opposite, with a speed of 1 and no velocity. None of these settings
            // has a label, and the HasSettings flag is missing, whereas Rotator has both for its
            // speed. The default direction "0 1 0" has length 1, just below its limit of 1.01.
            LaunchesPlayers = true, Interaction = Grouped, Parts = [new("movable", CubeModel)],
            BlueprintSettings =
            {
                { "Velocity", "1 0 0", 0, 20 }, { "Distance", 5f, 0, 1000 }, { "AngularDirection", "0 1 0", 0, 1.01f },
                { "AngularSpeed", 0f, 0, 5 }, { "ParentID", -1 },
            },
        },
        new(Blueprint, BlueprintType.Rotator)
        {
            LaunchesPlayers = true, Interaction = Grouped | CanEdit | HasSettings,
            Parts = [new("movable", CubeModel, new(new(-15, -15, -15), new(15, 15, 15), 1))],
            SettingsTitle = "Rotator",
            BlueprintSettings = { { "AngularDirection", "0 1 0", 0, 1.01f }, { "AngularSpeed", 1f, 0, 5, "Speed", 0.01f } },
        },
        new(Blueprint, BlueprintType.MovingPlatform)
        {
            LaunchesPlayers = true,
            // It moves between nodes, so only the length of the velocity matters.
            Interaction = Grouped, Parts = [new("movable", CubeModel, new(new(-5, -2, -5), new(5, 2, 5), 1))],
            BlueprintSettings = { { "Velocity", "0 1 0", 0.3f, 3, "Speed", 0.01f } },
        },
        new(Blueprint, BlueprintType.MovingPlatformGroup)
        {
            Interaction = Grouped | CanEdit | HasSettings | DontPushGroupToSelectionStack, Documentation = Doc.MovingPlatform,
            Parts = [new("Platform", BlueprintType.MovingPlatform), new("1", MovingPlatformNode), new("2", MovingPlatformNode)],
            SettingsPart = "Platform",
            BlueprintSettings = { { "NextNodeMap", new DataDictionary { ["1"] = 2, ["2"] = 1 } }, { "StartNode", 1 } },
        },
        new(MovingPlatformNode) { Interaction = Selectable | DirectlySelectable },

        new(Blueprint, BlueprintType.Teleporter)
        {
            Interaction = Grouped | DontPushGroupToSelectionStack, Height = 0, Documentation = Doc.Teleporter,
            Parts = [new("teleporter1", Teleporter), new("teleporter2", Teleporter)],
        },
        new(Teleporter)
        {
            Interaction = Selectable | CanRotateY | CanUseGameCoins | CanUseLevel | CanUseStars | CanUseTeam | CanUseGameRank, Height = 0,
        },
        new(WindTurbine)
        {
            LaunchesPlayers = true, Connectors = Input, DefaultInput = true, Interaction = Placed | HasSettings | CanResetLogic, Height = 1,
            Documentation = Doc.WindTurbine,
            Settings = { { "windPitch", 0f, 0, 180, "Angle", 1 }, { "windSize", 10f, 1, 20, "Strength", 1 } },
        },
    ];

    /// <summary>
    /// Must stay above the items array, whose initializers take it as the allowed values of
    /// "itemType"; further down it would still be null at that point. The query is lazy, so each
    /// pass over it reads ItemKinds.Found again. The types become int because the default of the
    /// setting is stored as int as well.
    /// </summary>
    static readonly IEnumerable<int> pickupTypes = ItemKinds.Found.Select(item => (int)item.Type);
    /// <summary>
    /// The highest variant that any item has, counted from 0: if the item with the most variants
    /// has 4, this is 3 and "variantId" can be 0 to 3. One limit serves all items, so an item with
    /// fewer variants can still be given a number beyond its own last one. Max throws if there are
    /// no items, and then the whole class fails to load.
    /// </summary>
    static readonly int maxVariant = ItemKinds.Found.Max(item => item.Variants) - 1;

    /// <summary>Pickups. All items share one kind, and a setting selects the item.</summary>
    static readonly ObjectKind[] items =
    [
        new(PickupItemSpawner) { Interaction = Pickup, Height = 1,
            Settings = { { "itemType", (int)AvatarItemType.Bazooka, pickupTypes }, { "variantId", 0, 0, maxVariant } } },
        new(PickupCubeGun)
        {
            LaunchesPlayers = true, Interaction = Pickup | HasSettings, Height = 1, Documentation = Doc.CubeGun,
            Settings = { { "itemType", (int)AvatarItemType.CubeGun, pickupTypes }, { "variantId", 0, 0, maxVariant },
                { "itemData", new DataDictionary { ["material"] = (byte)24 } } },
        },
    ];

    /// <summary>Spawn points, goals and rewards.</summary>
    static readonly ObjectKind[] gameModes =
    [
        new(SpawnPoint) { Height = 0, Team = QBTeam.None, Documentation = Doc.SpawnPointBlue },
        new(SpawnPointBlue) { Height = 0, Team = QBTeam.Blue, Documentation = Doc.SpawnPointBlue },
        new(SpawnPointRed) { Height = 0, Team = QBTeam.Red, Documentation = Doc.SpawnPointRed },
        new(SpawnPointGreen) { Height = 0, Team = QBTeam.Green, Documentation = Doc.SpawnPointGreen },
        new(SpawnPointYellow) { Height = 0, Team = QBTeam.Yellow, Documentation = Doc.SpawnPointYellow },
        new(TeamEditor)
        {
            IsUnique = true, Interaction = Rule, Documentation = Doc.TeamEditor,
            OptionalSettings = [nameof(QBTeam.Blue), nameof(QBTeam.Red), nameof(QBTeam.Green), nameof(QBTeam.Yellow)],
        },
        new(RoundCube)
        {
            IsUnique = true, Interaction = Rule, Documentation = Doc.RoundCube,
            Settings = { new("interval", 300, 30, 3600) { Label = "Length of a round", Widget = SettingWidget.Duration } },
        },
        new(WorldObjectType.KillLimit)
        {
            IsUnique = true, Interaction = Rule | CanEarnGamePointsMinor, Documentation = Doc.PlayerKillWinCondition,
            SettingsTitle = "Kill Limit", Settings = { { "killLimit", 5, 1, 200, "Kills to win" } },
        },
        new(WorldObjectType.OculusKillLimit)
        {
            IsUnique = true, Interaction = Rule | CanEarnGamePointsMinor, Documentation = Doc.OculusKillWinCondition,
            SettingsTitle = "Oculus Kill Limit", Settings = { { "killLimit", 5, 1, 200, "Kills to win" } },
        },
        new(Flag) { Height = 0, Interaction = Placed | CanUseGameCoins | CanUseTeam | CanEarnGamePoints, Documentation = Doc.Flag },
        new(TimeAttackFlag) { Height = 0, Interaction = Placed | CanUseTeam | CanEarnGamePoints, Documentation = Doc.TimeAttackFlag },
        new(CheckPoint) { Height = 0, Interaction = Placed | CanUseGameCoins | CanUseLevel, Documentation = Doc.Checkpoint },
        new(Goal) { Height = 0, Connectors = Input },

        new(CollectibleItem)
        {
            // By the names of the teams that have taken it.
            Interaction = Placed | CanEarnGamePointsMinor, Documentation = Doc.Star,
            RuntimeData = { [LiveValue.TakenByList] = new DataDictionary() },
        },
        new(GamePoint) { Interaction = Placed | CanRespawn, Documentation = Doc.GamePoint },
        new(GamePointChest)
        {
            Height = 0, Interaction = Placed | HasSettings | CanRespawn, Documentation = Doc.GamePointChest,
            SettingsTitle = "Crystal Reward", Settings = { { "gamePointAmount", 30, 2, 100, "Crystals" } },
        },
        new(GameCoin) { Interaction = Placed | CanUseLevel, Documentation = Doc.Coin },
        new(GameCoinChest)
        {
            Height = 1.3f, Interaction = Placed | HasSettings | CanUseLevel, Documentation = Doc.CoinChest,
            Settings = { { "gameCoinAmount", 250, 250, 5000, "Coins" } },
        },

        // An item that players carry to a target. Links start at the target.
        new(CollectTheItem)
        {
            Interaction = Selectable | CanRotateY | CantAddChildren | DontPushGroupToSelectionStack, Documentation = Doc.CollectTheItem,
            Parts = [new("CollectTheItemDropOff", CollectTheItemDropOff), new("CollectTheItemCollectable", CollectTheItemCollectable)],
        },
        new(CollectTheItemDropOff)
        {
            Height = 0, Connectors = Output, DefaultInput = false, Logic = () => new DeliveryLogic(),
            Interaction = Selectable | DirectlySelectable | CanRotateY | CanEdit | HasSettings | CanResetLogic | CantAddChildren,
            Parts = [new("DropOffModel", CubeModel, new(new(-5, -4, -6), new(7, 8, 6), 10))],
            SettingsTitle = "Collect And Drop", BlueprintSettings = { { "doOnce", false, "Only once" } },
            RuntimeData = { [LiveValue.IsActive] = true },
        },
        new(CollectTheItemCollectable)
        {
            Interaction = Selectable | DirectlySelectable | CanRotateY | CanEdit | HasSettings | CantAddChildren,
            Parts = [new("CollectableInstance", CollectTheItemCollectableInstance)],
            SettingsTitle = "Collect And Drop", SettingsPart = "CollectableInstance",
        },
        new(CollectTheItemCollectableInstance)
        {
            Interaction = Selectable | CanRotateY | CantAddChildren,
            Parts = [new("CollectableModel", CubeModel, new(new(-3, 0, -3), new(3, 6, 3), 5))],
            BlueprintSettings = { { "hasIndicator", true, "Show its location to players" } },
        },
    ];

    /// <summary>Vehicles, NPCs and sentry guns.</summary>
    static readonly ObjectKind[] vehicles =
    [
        new(HoverCraft)
        {
            // Runtime values are the state that a new vehicle starts with. HamsterWheel repeats
            // these six and adds three for its movement; JetPack leaves out IsFiring and
            // CurrentItem and has "jetMode" instead. The lists are written out for each vehicle,
            // so a value that all of them need must be added to each. HoverCraft is also the
            // default part of the vehicle spawner.
            Travel = Travel.Drives, Speed = MovementSpeeds.Hovering, Height = 1, Interaction = Vehicle, Documentation = Doc.Hovercraft,
            Parts = [new("HoverCraftHull", CubeModel, new(new(-16, -2, -5), new(2, 5, 6), 50))],
            RuntimeData =
            {
                [LiveValue.Health] = 150f, [LiveValue.Shield] = 0f, [LiveValue.IsFiring] = false,
                [LiveValue.Modifiers] = new DataDictionary(), [LiveValue.CurrentItem] = new DataDictionary(), [LiveValue.IsDead] = false,
            },
        },
        new(HamsterWheel)
        {
            Travel = Travel.Drives, Speed = MovementSpeeds.Rolling, Height = 1, Interaction = Vehicle, Documentation = Doc.HamsterBall,
            RuntimeData =
            {
                [LiveValue.Health] = 150f, [LiveValue.Shield] = 0f, [LiveValue.IsFiring] = false,
                [LiveValue.Modifiers] = new DataDictionary(), [LiveValue.CurrentItem] = new DataDictionary(), [LiveValue.IsDead] = false,
                ["isMovingForward"] = false, ["isMovingBackwards"] = false, ["isGrounded"] = false,
            },
        },
        new(MonoPlane)
        {
            IsFormer = true, Height = 1, Interaction = Vehicle,
            RuntimeData =
            {
                [LiveValue.Health] = 80f, [LiveValue.Shield] = 0f, [LiveValue.IsFiring] = false,
                [LiveValue.Modifiers] = new DataDictionary(), [LiveValue.CurrentItem] = new DataDictionary(), [LiveValue.IsDead] = false,
            },
        },
        new(JetPack)
        {
            Travel = Travel.Flies, Speed = MovementSpeeds.Jetting, Height = 1, Interaction = Vehicle | CanEdit,
            Settings = { { "jetPackType", (byte)0, 0, 1 } },
            Parts = [new("JetPackCubeModel", CubeModel)],
            RuntimeData =
            {
                [LiveValue.Health] = 20f, [LiveValue.Shield] = 0f, [LiveValue.Modifiers] = new DataDictionary(), [LiveValue.IsDead] = false,
                ["jetMode"] = (byte)0,
            },
        },
        new(WorldObjectSpawnerVehicle)
        {
            // Its part can be any vehicle, and players get copies of it. Times are in ms; runtime values use server time.
            Height = 0, Interaction = Grouped | DirectlySelectable | CanUseGameCoins | CanUseLevel,
            Parts = [new("spawnWorldObjectID", HoverCraft)],
            Settings = { { "RespawnInterval", 10_000, 0, 600_000 } }, RuntimeData = { [LiveValue.UseTime] = 0 },
        },

        new(AdvancedGhost)
        {
            LaunchesPlayers = true, Height = 1, Interaction = Grouped | CanEdit | HasSettings | CanUseTeam, Documentation = Doc.Oculus,
            RespawnInterval = 15_000,
            Settings = { { "Radius", 10f, 5, 40, "Range" }, { "Speed", 20f, 10, 50, "Speed" } }, OptionalSettings = ["Lives"],
            Parts = [new("BodyCubeModel", CubeModel, new(new(-11, -4, -11), new(11, 4, 11), 180))],
            RuntimeData =
            {
                [LiveValue.Health] = 80f, [LiveValue.Shield] = 0f, [LiveValue.Modifiers] = new DataDictionary(), [LiveValue.DeathTime] = 0,
            },
        },
        GhostKind(Ghost, BlueprintType.None),
        GhostKind(Blueprint, BlueprintType.Ghost),
        new(SentryGun)
        {
            LaunchesPlayers = true, Height = 0, Connectors = Input, DefaultInput = true, Interaction = Placed | CanResetLogic,
            RespawnInterval = 15_000, Settings = { { "beamType", (byte)0, 0, 1 } },
            RuntimeData = { [LiveValue.Health] = 300f, [LiveValue.Shield] = 0f, [LiveValue.DeathTime] = 0 },
        },
        new(Blueprint, BlueprintType.SentryGun)
        {
            Height = 0, Interaction = Grouped | CanEdit, Documentation = Doc.FireSentryTower,
            Parts = [new("sentryGun", SentryGun), new("editableCubeModel", CubeModel, new(new(-4, -2, -4), new(3, 8, 3), 50))],
        },
    ];

    /// <summary>Settings for the whole world: sky, water, gravity, camera, and the owner's options.</summary>
    static readonly ObjectKind[] surroundings =
    [
        new(Theme) { IsUnique = true, IsForOwner = true, Interaction = InteractionFlags.None,
            Settings = { { "identifier", "Normal" }, { "settings", new DataDictionary() } } },
        new(Skybox)
        {
            Connectors = Input, DefaultInput = true, Interaction = Placed | HasSettings | CanResetLogic, Documentation = Doc.Skybox,
            Settings =
            {
                { "color", new[] { 0.373f, 0.706f, 0.996f }, 0, 1, "Color" }, { "sunAngle", 80f, 0, 360, "Sun", 1 },
                { "fogDensity", 0.007f, 0.005f, 0.05f, "Fog", 0.001f },
            },
        },
        Sea(WaterPlane, HasSettings),
        Sea(WaterPlanePreset, InteractionFlags.None),
        new(GravityCube)
        {
            IsUnique = true, Interaction = Placed | HasSettings, Documentation = Doc.GravityCube,
            Settings = { { "gravity", 30f, 5, 100, "How heavy everything is", 1 } },
        },
        new(CameraSettings)
        {
            IsUnique = true, Interaction = Selectable | CanRotateY | HasSettings, Documentation = Doc.CameraSettings,
            Settings = { { "distanceToAvatar", 5f, 3, 10, "Distance" } },
        },
        new(GamePassProgressionDataObject)
        {
            IsUnique = true, EditableBy = EditAuthority.World, IsForOwner = true, Interaction = InteractionFlags.None,
            Settings =
            {
                { GamePassProgressionDataObjectShared.EnabledKey, false },
                { GamePassProgressionDataObjectShared.Key,
                    """{"xpTierRewards":{"xpTierRewards":{"Tier1":50,"Tier2":100,"Tier3":200}}}""", 0, 2000 },
            },
            // The owner's limits for rewards, because XP is worth gold.
            RuntimeData =
            {
                [GamePassProgressionDataObjectShared.ValidationKey] = """
                    {"XpTiersRewardsValidator":{"xpTierRewardsValidators":{
                    "Tier1":{"isRemovalAllowed":false,"rangeValidator":{"min":10,"max":50}},
                    "Tier2":{"isRemovalAllowed":false,"rangeValidator":{"min":10,"max":100}},
                    "Tier3":{"isRemovalAllowed":false,"rangeValidator":{"min":10,"max":200}}}}}
                    """,
            },
        },
        new(GameOptionsDataObject) { IsUnique = true, EditableBy = EditAuthority.World, IsForOwner = true,
            Interaction = InteractionFlags.None },
    ];

    /// <summary>Avatars of players, and the classes that a world offers.</summary>
    static readonly ObjectKind[] avatars =
    [
        new(PlayModeAvatar)
        {
            // Only Shield and Size have limits, 0 to 100 and 0.01 to 10, so a size can't reach
            // zero within them; the other values have no range in this table. Health starts as a
            // float and MaxHealth as an int, both 100. BuildModeAvatar repeats the values for
            // item, head, pointing, emote and animation but has no health, shield, seat or size,
            // so a change to a common value belongs in both entries.
            EditableBy = EditAuthority.Player, Interaction = InteractionFlags.None,
            RuntimeData =
            {
                [LiveValue.Health] = 100f, [LiveValue.MaxHealth] = 100, [LiveValue.Shield] = 0f, [LiveValue.IsFiring] = false,
                [LiveValue.Modifiers] = new DataDictionary(),
                [LiveValue.CurrentItem] = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.Hand },
                ["lineOfFire"] = new DataDictionary(), ["invulnerable"] = false,
                [LiveValue.Seat] = -1, [LiveValue.SpawnRoleModeType] = (int)SpawnRoleModeType.Hidden,
                [LiveValue.HeadRotationYaw] = 0f, [LiveValue.HeadRotationPitch] = 0f,
                [LiveValue.PointRotationYaw] = 0f, [LiveValue.PointRotationPitch] = 0f, [LiveValue.Size] = 1f, [LiveValue.Emote] = 0,
                [LiveValue.Animation] = new DataDictionary { ["state"] = "Idle", ["timeStamp"] = 0 },
            },
            RuntimeLimits = { [LiveValue.Shield] = (0, 100), [LiveValue.Size] = (0.01f, 10) },
        },
        new(BuildModeAvatar)
        {
            EditableBy = EditAuthority.Player, Interaction = InteractionFlags.None,
            RuntimeData =
            {
                [LiveValue.CurrentItem] = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.Hand },
                [LiveValue.HeadRotationYaw] = 0f, [LiveValue.HeadRotationPitch] = 0f,
                [LiveValue.PointRotationYaw] = 0f, [LiveValue.PointRotationPitch] = 0f, [LiveValue.Emote] = 0,
                [LiveValue.Animation] = new DataDictionary { ["state"] = "Idle", ["timeStamp"] = 0 },
            },
        },
        new(Blueprint, BlueprintType.Body)
        {
            Interaction = Grouped,
            Parts =
            [
                new("Head", CubeModel, new(new(-4, 7, -2), new(3, 14, 5), 20)),
                new("Torso", CubeModel, new(new(-4, 2, -2), new(3, 8, 5), 20)),
                new("RArm", CubeModel, new(new(-2, 1, -3), new(1, 7, -2), 3)),
                new("LArm", CubeModel, new(new(-2, 1, -3), new(1, 7, -2), 3)),
                new("RUpLeg", CubeModel, new(new(-1, 0, -1), new(3, 2, 2), 3)),
                new("RLowLeg", CubeModel, new(new(-1, 0, -1), new(2, 1, 2), 3)),
                new("LUpLeg", CubeModel, new(new(-1, 0, -1), new(3, 2, 2), 3)),
                new("LLowLeg", CubeModel, new(new(-1, 0, -2), new(2, 1, 1), 3)),
            ],
        },
        new(AvatarSpawnRoleCreator)
        {
            // In addition to the body, it contains an avatar that shows the class.
            Height = 0, Team = QBTeam.None, Interaction = Grouped | HasSettings | CanEnterPlay, Documentation = Doc.AvatarClass,
            Settings = { { "team", (int)QBTeam.None, 0, (int)QBTeam.None }, { "RequiredRank", 0, 0, 3 } },
            Parts = [new(AvatarAttributeSettingType.BodyIdKey, BlueprintType.Body)],
        },
    ];

    /// <summary>Cube models, terrain and groups.</summary>
    static readonly ObjectKind[] building =
    [
        new(CubeModel) { Interaction = Placed | HasCubeModel | CanEdit | TranslatbleXZ2D },
        new(CubeModelPrototypeTerrain) { EditableBy = EditAuthority.World, IsUnique = true, Interaction = IsTerrain },
        new(CubeModelTerrainFineGrained) { EditableBy = EditAuthority.World, IsUnique = true, Interaction = InteractionFlags.None },
        new(Group) { Interaction = Grouped },

        // A group with named members. Its data determines its kind.
        new(Blueprint) { Interaction = Grouped },
    ];

    /// <summary>
    /// These types get a kind that has nothing but its type and the IsFormer mark, so that worlds
    /// which still contain them can be recognized. MonoPlane is former too but keeps its data in
    /// the vehicles array. It must not be repeated here, because a second entry with the same key
    /// makes the dictionary below throw.
    /// </summary>
    static readonly ObjectKind[] formerKinds = Array.ConvertAll((WorldObjectType[])
    [
        Mover, WorldObjectType.Path, PathNode, WorldObjectType.Action, BlueprintActivator, ParticleEmitter, BlueprintFire, BlueprintSmoke,
        BlueprintExplosion,
        TestLogicCube, PickupItemHealthPack, PickupItemCenterGun, PickupItemImpulseGun, PickupItemBazookaGun, PickupItemRailGun, ShrinkGun,
    ], type => new ObjectKind(type) { IsFormer = true });

    /// <summary>
    /// Joins all families, so a new family array has to be added here and has to stand above this
    /// line. A pair of type and blueprint type may occur only once: ToDictionary throws on a
    /// duplicate, and since this runs while the class is set up, every use of ObjectKinds would
    /// then fail. A member of the enum that is in no family raises no error; it just gets default
    /// values from Of.
    /// </summary>
    static readonly Dictionary<(WorldObjectType, BlueprintType), ObjectKind> kinds = ((ObjectKind[])
    [
        .. logic, .. effects, .. movers, .. items, .. gameModes, .. vehicles, .. surroundings, .. avatars, .. building, .. formerKinds,
    ]).ToDictionary(kind => (kind.Type, kind.Blueprint));

    /// <summary>For fast access: the kinds that only depend on their type, by number.</summary>
    static readonly ObjectKind[] byType = [.. Enumerable.Range(0, (int)Enum.GetValues<WorldObjectType>().Max() + 1)
        .Select(type => kinds.GetValueOrDefault(((WorldObjectType)type, BlueprintType.None)) ?? new((WorldObjectType)type))];

    /// <summary>
    /// Contains only the listed kinds, without the default ones that fill gaps in the array or that
    /// Of creates. Blueprint occurs once per blueprint type, so Type alone isn't a unique key for
    /// this collection. In Of, the cast to uint turns negative numbers into very large ones, so one
    /// comparison covers both ends of the array: -1 fails it and goes on to the dictionary. A
    /// number found in neither place, such as 500, gives a new object at each call, so don't
    /// compare such kinds by reference.
    /// </summary>
    public static IReadOnlyCollection<ObjectKind> All => kinds.Values;

    /// <summary>Unknown numbers return a kind with default values.</summary>
    public static ObjectKind Of(WorldObjectType type, BlueprintType blueprint = BlueprintType.None) =>
        blueprint == BlueprintType.None && (uint)type < (uint)byType.Length
            ? byType[(int)type]
            : kinds.GetValueOrDefault((type, blueprint)) ?? new(type, blueprint);

    /// <inheritdoc cref="Of(WorldObjectType, BlueprintType)"/>
    public static ObjectKind Of(BlueprintType blueprint) => Of(WorldObjectType.Blueprint, blueprint);

    /// <summary>
    /// Builds the kinds for PointLight and LightPreset, which differ only in type and flags:
    /// PointLight also has HasSettings. Each call creates its own settings. New lamps start with
    /// "hide" off, while its FormerValue is true; the two are separate, so changing the default
    /// doesn't change the former value. Being called from field initializers, this method must not
    /// read static fields that are set further down.
    /// </summary>
    static ObjectKind Lamp(WorldObjectType type, InteractionFlags interaction) => new(type)
    {
        Connectors = Input, DefaultInput = true, Interaction = interaction, Documentation = Doc.PointLight,
        Settings =
        {
            { "color", new[] { 1, 0.8f, 0.5f }, 0, 1, "Color" }, { "range", 8f, 1, 10, "Range" }, { "intensity", 1f, 1, 20, "Brightness" },
            { "halo", 1, 1, 3, "Halo" },
            new("hide", false) { Label = "Hide the lamp from players", FormerValue = true, SavesFormerValue = true },
        },
    };

    /// <summary>
    /// Ghosts exist in two forms, as a type of their own and as a blueprint, and get equal data
    /// under the keys (Ghost, None) and (Blueprint, Ghost). That is why both parts of the key are
    /// parameters. "Speed" and "Distance" have no range here, and only "GameEffect" is limited, to
    /// 0 or 1.
    /// </summary>
    static ObjectKind GhostKind(WorldObjectType type, BlueprintType blueprint) => new(type, blueprint)
    {
        Height = 0, Interaction = Selectable | CanClone, Documentation = Doc.Ghost,
        Settings = { { "Speed", 5f }, { "Distance", 10f }, { "GameEffect", 0, 0, 1 } },
    };

    /// <summary>
    /// Builds both kinds of water with the same color and flags. The parameter holds what is added
    /// to the common flags: HasSettings for WaterPlane and nothing for WaterPlanePreset, which
    /// therefore lists a color but isn't marked as having settings. The limits 0 and 1 are for the
    /// parts of the color, such as 0.1, 0.2 and 0.5.
    /// </summary>
    static ObjectKind Sea(WorldObjectType type, InteractionFlags more) => new(type)
    {
        IsUnique = true, Interaction = Selectable | CanRotateY | more, Documentation = Doc.WaterPlane,
        Settings = { { "waterColor", new[] { 0.1f, 0.2f, 0.5f }, 0, 1, "Color" } },
    };
}
