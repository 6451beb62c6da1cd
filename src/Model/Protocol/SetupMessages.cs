namespace Pavuro.Model;

/// <summary>
/// The data that joining clients need before the world. Each module declares its own properties next to its messages. Nullable properties
/// are missing in the avatar editor.
/// </summary>
public abstract partial record ModeSetup
{
    /// <summary>The players in the world, by actor number.</summary>
    [Key(13)] public OrderedDictionary<int, PlayerRecord>? Players { get; set; }
}

[Event(QBEventCodes.SetupUserPlayMode)]
public sealed partial record PlayModeSetup : ModeSetup, IEvent;

[Event(QBEventCodes.SetupUserBuildMode)]
public sealed record BuildModeSetup : ModeSetup, IEvent;

[Event(QBEventCodes.SetupUserAvatarEdit)]
public sealed record AvatarEditSetup : ModeSetup, IEvent;

/// <summary>A player who is already in the world. Each module declares its own properties next to its messages.</summary>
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

/// <summary>A part of the world's current state.</summary>
[Event(QBEventCodes.GameSnapshotData)]
public sealed record GameSnapshotData([Key(245)] byte[] Data, [Key(133)] QueryType Type, [Key(100)] bool MoreFollow) : IEvent;
