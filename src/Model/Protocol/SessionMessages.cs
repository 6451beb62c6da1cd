namespace Pavuro.Model;

/// <summary>The first message of each client, with the world, the game mode and the player's token.</summary>
/// <param name="RenewalsLeft">How often the token can still be renewed.</param>
[Operation(QBOperationCodes.Join)]
public sealed record JoinGame([Key(86)] int World, [Key(116)] QBGameMode GameMode, [Key(154)] string Language, [Key(167)] string Token,
    [Key(171)] string NewToken, [Key(172)] string NewWorldName, [Key(188)] BuildTarget BuildTarget, [Key(209)] int RenewalsLeft,
    [Key(217)] string ClientVersion, [Key(207)] JoinSessionFlags Flags) : IOperation<JoinAnswer>;

/// <summary>The reason why a player can't join; 0 for success. Other codes have no special meaning.</summary>
public enum JoinReturnCode : short
{
    /// <summary>The token is no longer valid. The client gets a new one with the session data.</summary>
    RenewToken = -12,

    /// <summary>The server can't save anything.</summary>
    DiskFull = -13,

    /// <summary>The world's file is damaged or can't be read.</summary>
    WorldUnreadable = -14,
}

/// <summary>
/// The response to joining: the player's data in this session, and settings of the service. Each module declares its own properties next to
/// its messages.
/// </summary>
public sealed partial record JoinAnswer
{
    [Key(254)] public int Actor { get; set; }

    [Key(14)] public PlanetOwnershipType Ownership { get; set; }

    [JsonKey(224)] public UserProfileData UserProfile { get; set; } = new();

    [Key(170)] public QBGameType GameType { get; set; }

    [Key(16)] public Region Region { get; set; }

    /// <summary>The difference between the server's local time and UTC. If it is missing, the region determines it.</summary>
    [Key(241, Extension = true)] public float? HoursFromUtc { get; set; }

    [Key(168)] public ClientSettingFlags ClientSettings { get; set; }

    /// <summary>Which players can revive where they died: 1 registered players, 4 guests.</summary>
    [Key(233)] public int ReviveFlags { get; set; }

    [Key(226)] public string MainPageAddress { get; set; } = "";

    /// <summary>The address of the game's web services.</summary>
    [Key(174)] public string ApiAddress { get; set; } = "";

    [Key(104)] public string StreamedFilesAddress { get; set; } = "";

    /// <summary>Announces that the server knows the extensions of the standard protocol. Other servers omit it.</summary>
    [Key(240, Extension = true)] public bool? UsesExtensions { get; set; }
}

/// <summary>Requests the world after the client has loaded its screens.</summary>
/// <param name="KnowsCrystalsTaken">Whether the client handles <see cref="CrystalsTaken"/>.</param>
[Operation(QBOperationCodes.Syncronize)]
public sealed record Syncronize([Key(195, Extension = true)] bool? KnowsCrystalsTaken = null) : IOperation;

/// <summary>Checks whether the client still responds.</summary>
[Event(QBEventCodes.SyncronizePing)]
public sealed record SyncronizePinged : IEvent;

/// <summary>The response to <see cref="SyncronizePinged"/>.</summary>
[Operation(QBOperationCodes.SyncronizePing)]
public sealed record SyncronizePing : IOperation;

/// <summary>Reports that the player has entered the world.</summary>
[Operation(QBOperationCodes.StartSessionTime)]
public sealed record StartSessionTime : IOperation;

/// <summary>Reports a value for the statistics.</summary>
/// <param name="Value">Omitted if 0.</param>
[Operation(QBOperationCodes.IncrementStatRequest)]
public sealed record IncrementStatRequest([Key(191)] IncrementStatRequestType Type, [Key(160)] int? Value) : IOperation;

/// <summary>An error report.</summary>
/// <param name="Type">0 error, 1 assertion, 2 warning, 3 information, 4 exception.</param>
[Operation(QBOperationCodes.ClientLog)]
public sealed record ClientLog([Key(146)] string Text, [Key(147)] string StackTrace, [Key(148)] byte Type, [Key(153)] DataDictionary Extra,
    [Key(187)] DataDictionary Tags) : IOperation;

/// <summary>For developers.</summary>
[Operation(QBOperationCodes.CustomDevCommands)]
public sealed record CustomDevCommands : IOperation;

/// <summary>An error on the server, described for the player.</summary>
[Event(QBEventCodes.ServerError)]
public sealed record ServerFailed([Key(245)] string Text) : IEvent;

/// <summary>Properties of the connection's room.</summary>
[Event(QBEventCodes.PropertiesChanged)]
public sealed record PropertiesChanged([Key(251)] ParameterTable Properties) : IEvent;

/// <summary>The statistics that clients report.</summary>
public enum IncrementStatRequestType : short
{
    InterstitialAdRequest = 0,
    RewardedAdRequest = 1,
    Died = 2,
    FPS = 3,
    JoinCompleted = 4,
    Error = 5,
    OnGoingError = 6,
    PlayerHasEnteredWorldFirstTime = 7,
}

/// <summary>Information about its session that a client sends when it joins.</summary>
[Flags]
public enum JoinSessionFlags
{
    None = 0,
    IsOnSite = 1 << 0,
    IsFirstTimeSession = 1 << 1,
    IsReturning = 1 << 2,
    IsReturningAsSignedUp = 1 << 3,
}

/// <summary>The installations of the game.</summary>
public enum Region : byte
{
    dev = 0,
    test = 1,
    friends = 2,
    brazil = 3,
    www = 4,
}

/// <summary>The platform for which a client was built.</summary>
public enum BuildTarget : byte
{
    StandAlone = 1,
    WebGL = 2,
    Android = 3,
    IOS = 4,
}
