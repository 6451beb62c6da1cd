using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Type = Pavuro.Model.WorldObjectType;

namespace Pavuro.Client.Editor;

/// <summary>All dialogs in which builders set things up.</summary>
static class SettingsPages
{
    const float Tenth = 0.1f, Hundredth = 0.01f;

    public static readonly SettingsPage
        PointLightSettings = new(new ColorSetting("color"), new NumberSetting("range", TM.N_("Range"), Tenth),
            new NumberSetting("intensity", TM.N_("Brightness"), Tenth),
            new NumberSetting("halo", TM.N_("Halo")),
            new SwitchSetting("hide", TM.N_("Players don't see the lamp itself"), Former: true, IsTold: true)),
        SmokeSettings = new(new ColorSetting("color"), new NumberSetting("length", TM.N_("Height"), Tenth),
            new NumberSetting("wind", TM.N_("Wind"), Hundredth)),
        FireSettings = new(new ColorSetting("C", Darkest: 0.3f), new NumberSetting("I", TM.N_("Strength"), Tenth)),
        SkyboxSettings = new(new ColorSetting("color"), new NumberSetting("sunAngle", TM.N_("Sun")),
            new NumberSetting("fogDensity", TM.N_("Fog"), 0.001f)),
        WaterBoxSettings = new(new ColorSetting("waterColor")),
        GravitySettings = new(new NumberSetting("gravity", TM.N_("How heavy everything is"))),

        ToggleBoxSettings = new(new SwitchSetting("once", TM.N_("Only once"))),
        PressurePlateSettings = new(new SwitchSetting("hide", TM.N_("Players don't see it"))),
        LeverSettings = new(new SwitchSetting("beginActivated", TM.N_("On at the start"))),
        ObjectEnablerSettings = new(new SwitchSetting("showOutline", TM.N_("Show the outline of what is hidden"), Former: true)),
        TimeTriggerSettings = new(new NumberSetting("time", TM.N_("Delay in seconds"), Tenth),
            new NumberSetting("duration", TM.N_("Duration in seconds"), Tenth)),
        PulseBoxSettings = new(new NumberSetting("intervalOn", TM.N_("Seconds on"), Tenth),
            new NumberSetting("intervalOff", TM.N_("Seconds off"), Tenth)),
        CountingCubeSettings =
            new(new NumberSetting("startingValue", TM.N_("Counts down from")), new SwitchSetting("reset", TM.N_("Starts over afterwards"))),
        TriggerCubeSettings = new(new NumberSetting("scaleX", TM.N_("Width"), Tenth), new NumberSetting("scaleY", TM.N_("Height"), Tenth),
            new NumberSetting("scaleZ", TM.N_("Depth"), Tenth)),
        ShootablePlateSettings = new(new NumberSetting("duration", TM.N_("Duration in seconds"), Tenth)),
        CameraBoxSettings = new(new NumberSetting("distanceToAvatar", TM.N_("Distance"), Tenth)),
        WindTurbineSettings = new(new NumberSetting("windPitch", TM.N_("Angle")), new NumberSetting("windSize", TM.N_("Strength"))),
        SoundEmitterSettings = new(new NumberSetting("volume", TM.N_("Volume"), Hundredth),
            new NumberSetting("pitch", TM.N_("Pitch"), Hundredth),
            new NumberSetting("range", TM.N_("Range"), Names: [(0, TM.N_("Small")), (1, TM.N_("Medium")), (2, TM.N_("Large"))])),
        GlobalSoundEmitterSettings =
            new(new NumberSetting("volume", TM.N_("Volume"), Hundredth), new NumberSetting("pitch", TM.N_("Pitch"), Hundredth)),
        MessageBoxSettings =
            new(new TextSetting("text", TM.N_("Text")),
                new NumberSetting("textSize", TM.N_("Size"), Tenth,
                    Names: [(0.1f, TM.N_("Small")), (0.2f, TM.N_("Medium")), (0.3f, TM.N_("Large")), (0.4f, TM.N_("Huge"))])),

        RoundCubeSettings = new(new DurationSetting("interval", TM.N_("Length of a round"))),
        KillLimitSettings = new(TM.N_("Kill Limit"), new NumberSetting("killLimit", TM.N_("Kills to win"))),
        OculusKillLimitSettings = new(TM.N_("Oculus Kill Limit"), new NumberSetting("killLimit", TM.N_("Kills to win"))),
        GameCoinChestSettings = new(new NumberSetting("gameCoinAmount", TM.N_("Coins"))),
        GamePointChestSettings = new(TM.N_("Crystal Reward"), new NumberSetting("gamePointAmount", TM.N_("Crystals"))),
        OculusSettings = new(new NumberSetting("Radius", TM.N_("Range"), Tenth), new NumberSetting("Speed", TM.N_("Speed"), Tenth),
            new NumberSetting("Lives", TM.N_("Lives"), None: 100, Names: (100, "∞"))),
        TeamEditorSettings = new([.. Teams.Select(team => new TextSetting(team.ToString(), NameOf(team), IsOptional: true))]),
        CollectTheItemDropoffSettings =
            new(TM.N_("Collect And Drop"), new SwitchSetting("doOnce", TM.N_("Only once"))) { IsBlueprint = true },
        CollectTheItemSettings = new(TM.N_("Collect And Drop"), new SwitchSetting("hasIndicator", TM.N_("Players are shown where it is")))
        {
            IsBlueprint = true, Of = wo => ((QBBlueprintBase)wo).GetChild("CollectableInstance")!,
        },

        RotatorSettings = new(TM.N_("Rotator"), new NumberSetting("AngularSpeed", TM.N_("Speed"), Hundredth)) { IsBlueprint = true },
        MovablesSettings = new(new NumberSetting("Velocity", TM.N_("Speed"), Hundredth)
        {
            Form = (velocity => ((string)velocity).ToVector3FromSerializeString().Length(),
                (velocity, speed) => (Vectors.Normalize(((string)velocity).ToVector3FromSerializeString()) * speed).ToSerializeString()),
        })
        {
            IsBlueprint = true, Of = wo => ((QBMovingPlatformGroup)wo).Platform!,
        },

        LevelRequirementSettings = new(TM.N_("Level Requirement"),
            new NumberSetting("levelAmount", TM.N_("Level")) { Range = (0, () => QBGameControllerBase.LocalPlayer.Level) }),
        GameCoinRequirementSettings = new(TM.N_("Game Coin Requirement"), new NumberSetting("gameCoinAmount", TM.N_("Coins"))),
        StarsRequirementSettings =
            new(TM.N_("Star Requirement"),
                new NumberSetting("starAmount", TM.N_("Stars")) { Range = (0, CountStars),
                    Lack = TM.N_("Put at least two stars into the world first: whoever has them all has already won.") }),
        TeamRequirementSettings = new(TM.N_("Team Requirement"), new TeamSetting("team", TM.N_("Team"))),
        GameRankRequirementSettings = new(TM.N_("Game Tier Requirement"), Tier());

    static readonly Dictionary<Type, SettingsPage> byType = new()
    {
        [Type.PointLight] = PointLightSettings, [Type.Smoke] = SmokeSettings, [Type.Fire] = FireSettings, [Type.Skybox] = SkyboxSettings,
        [Type.WaterPlane] = WaterBoxSettings, [Type.GravityCube] = GravitySettings, [Type.ToggleBox] = ToggleBoxSettings, [Type.PressurePlate] = PressurePlateSettings,
        [Type.UseLever] = LeverSettings, [Type.ModelToggle] = ObjectEnablerSettings, [Type.TimeTrigger] = TimeTriggerSettings,
        [Type.PulseBox] = PulseBoxSettings, [Type.CountingCube] = CountingCubeSettings, [Type.TriggerCube] = TriggerCubeSettings,
        [Type.ShootableButton] = ShootablePlateSettings, [Type.CameraSettings] = CameraBoxSettings,
        [Type.WindTurbine] = WindTurbineSettings,
        [Type.SoundEmitter] = SoundEmitterSettings, [Type.GlobalSoundEmitter] = GlobalSoundEmitterSettings,
        [Type.TextMsg] = MessageBoxSettings,
        [Type.RoundCube] = RoundCubeSettings, [Type.KillLimit] = KillLimitSettings, [Type.OculusKillLimit] = OculusKillLimitSettings,
        [Type.GameCoinChest] = GameCoinChestSettings, [Type.GamePointChest] = GamePointChestSettings, [Type.AdvancedGhost] = OculusSettings,
        [Type.TeamEditor] = TeamEditorSettings, [Type.CollectTheItemDropOff] = CollectTheItemDropoffSettings,
        [Type.CollectTheItemCollectable] = CollectTheItemSettings,
    };

    static readonly Dictionary<BlueprintType, SettingsPage> byBlueprint = new()
    {
        [BlueprintType.Rotator] = RotatorSettings, [BlueprintType.MovingPlatformGroup] = MovablesSettings,
    };

    static readonly Dictionary<UseRequirementType, SettingsPage> byRequirement = new()
    {
        [UseRequirementType.Level] = LevelRequirementSettings, [UseRequirementType.GameCoin] = GameCoinRequirementSettings,
        [UseRequirementType.Star] = StarsRequirementSettings, [UseRequirementType.Team] = TeamRequirementSettings,
        [UseRequirementType.GameRank] = GameRankRequirementSettings,
    };

    public static readonly SettingsPage GamePointSettings = Reward(1000), GamePointMinorRewardSettings = Reward(100),
        RespawnSettings =
            new("Respawn",
                new NumberSetting("respawnTime", TM.N_("Seconds"), None: 0, Names: (0, TM.N_("Never"))) { Range = (0, () => 1800) });

    /// <summary>Null for a thing without settings.</summary>
    public static SettingsPage? Of(QBWorldObject wo) => wo.WorldObjectType == Type.Blueprint
        ? byBlueprint.GetValueOrDefault(Blueprints.KindOf(wo.Data)) : byType.GetValueOrDefault(wo.WorldObjectType);

    public static SettingsPage Of(UseRequirementType requirement) => byRequirement[requirement];

    /// <summary>What a thing asks of those who use it, as it stands in its menu; null for nothing.</summary>
    public static string? ValueOf(QBWorldObject wo, UseRequirementType requirement)
    {
        var setting = Of(requirement).Settings[0];
        return wo.Data?.GetValueOrDefault(setting.Key) switch
        {
            int team when setting is TeamSetting => team == (int)QBTeam.None
                ? null
                : QBGameControllerBase.Game.TeamManager.GetTeamName((QBTeam)team),
            int amount and > 0 => Digits.AmountOf(amount),
            _ => null,
        };
    }

    internal static IEnumerable<QBTeam> Teams => [QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow];

    static string NameOf(QBTeam team) => team switch
    {
        QBTeam.Blue => TM.N_("Blue Team"),
        QBTeam.Red => TM.N_("Red Team"),
        QBTeam.Green => TM.N_("Green Team"),
        _ => TM.N_("Yellow Team"),
    };

    static NumberSetting Tier() => new("RequiredRank", TM.N_("Tier"));

    static SettingsPage Reward(int most) =>
        new(TM.N_("Crystal Reward"), new NumberSetting("gamePointAmount", TM.N_("Crystals"), None: 0) { Range = (0, () => most) });

    /// <summary>Whoever has them all has won already.</summary>
    static float CountStars() => Math.Max(0, QBGameControllerBase.WOCM.GetWorldObjectsByType(Type.CollectibleItem).Count - 1);
}
