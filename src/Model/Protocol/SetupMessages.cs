namespace Pavuro.Model;

/// <summary>
/// What a joiner has to know before it gets the world. Each area of the server fills in its share; what follows behind the time is not
/// for those who only build their figure.
/// </summary>
public abstract record ModeSetup
{
    [JsonKey(245)] public SpawnRolesRuntimeData Roles { get; set; } = new();

    [Key(191)] public int Body { get; set; }

    [JsonKey(207)] public SpawnRolesMetaData RoleDefaults { get; set; } = new();

    [Key(65)] public QBGameStateType? RoundState { get; set; }

    /// <summary>In ms of the server's clock.</summary>
    [Key(67)] public int? RoundStart { get; set; }

    [Key(66)] public int? RoundDuration { get; set; }

    /// <summary>The standings of the round.</summary>
    [Key(158)] public byte[]? Statistics { get; set; }

    /// <summary>The moment of the logic at which the world is handed over, in ms.</summary>
    [Key(35)] public int LogicTime { get; set; }

    /// <summary>Who is there already, by actor.</summary>
    [Key(13)] public OrderedDictionary<int, PlayerRecord>? Players { get; set; }
}

[Event(QBEventCodes.SetupUserPlayMode)]
public sealed record PlayModeSetup : ModeSetup, IEvent;

[Event(QBEventCodes.SetupUserBuildMode)]
public sealed record BuildModeSetup : ModeSetup, IEvent;

[Event(QBEventCodes.SetupUserAvatarEdit)]
public sealed record AvatarEditSetup : ModeSetup, IEvent;

/// <summary>Somebody who is in the world already. Each area of the server fills in its share.</summary>
public sealed record PlayerRecord
{
    [Key(89)] public QBTeam Team { get; set; }

    [JsonKey(245)] public SpawnRolesRuntimeData Roles { get; set; } = new();

    [Key(11)] public int ProfileId { get; set; }

    [Key(169)] public int Level { get; set; }

    /// <summary>A language and region such as en_US.</summary>
    [Key(154)] public string Region { get; set; } = "";

    [Key(210)] public bool IsReady { get; set; }

    [JsonKey(223)] public PlayerPlanetDataRemote PlanetData { get; set; } = new();

    [JsonKey(224)] public UserProfileData UserProfile { get; set; } = new();

    [Key(188)] public BuildTarget BuildTarget { get; set; }
}

/// <summary>A piece of the world as it is at this moment.</summary>
[Event(QBEventCodes.GameSnapshotData)]
public sealed record GameSnapshotData([Key(245)] byte[] Data, [Key(133)] QueryType Type, [Key(100)] bool MoreFollow) : IEvent;
