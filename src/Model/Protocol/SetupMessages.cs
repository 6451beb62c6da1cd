namespace Pavuro.Model;

/// <summary>
/// What a joiner has to know before it gets the world. Each area declares its share beside its messages. What may be null isn't for those
/// who only build their figure.
/// </summary>
public abstract partial record ModeSetup
{
    /// <summary>Who is there already, by actor.</summary>
    [Key(13)] public OrderedDictionary<int, PlayerRecord>? Players { get; set; }
}

[Event(QBEventCodes.SetupUserPlayMode)]
public sealed partial record PlayModeSetup : ModeSetup, IEvent;

[Event(QBEventCodes.SetupUserBuildMode)]
public sealed record BuildModeSetup : ModeSetup, IEvent;

[Event(QBEventCodes.SetupUserAvatarEdit)]
public sealed record AvatarEditSetup : ModeSetup, IEvent;

/// <summary>Somebody who is in the world already. Each area declares its share beside its messages.</summary>
public sealed partial record PlayerRecord
{
    [Key(11)] public int ProfileId { get; set; }

    [Key(169)] public int Level { get; set; }

    /// <summary>A language and region such as en_US.</summary>
    [Key(154)] public string Region { get; set; } = "";

    [Key(210)] public bool IsReady { get; set; }

    [JsonKey(224)] public UserProfileData UserProfile { get; set; } = new();

    [Key(188)] public BuildTarget BuildTarget { get; set; }
}

/// <summary>A piece of the world as it is at this moment.</summary>
[Event(QBEventCodes.GameSnapshotData)]
public sealed record GameSnapshotData([Key(245)] byte[] Data, [Key(133)] QueryType Type, [Key(100)] bool MoreFollow) : IEvent;
