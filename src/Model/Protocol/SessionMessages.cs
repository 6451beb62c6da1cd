namespace Pavuro.Model;

/// <summary>The first word of every client: where and as whom it wants to play.</summary>
/// <param name="RenewalsLeft">How often the token may still be renewed.</param>
[Operation(QBOperationCodes.Join)]
public sealed record JoinGame([Key(86)] int World, [Key(116)] QBGameMode GameMode, [Key(154)] string Language, [Key(167)] string Token,
    [Key(171)] string NewToken, [Key(172)] string NewWorldName, [Key(188)] BuildTarget BuildTarget, [Key(209)] int RenewalsLeft,
    [Key(217)] string ClientVersion, [Key(207)] JoinSessionFlags Flags) : IOperation<JoinAnswer>;

/// <summary>Why somebody isn't let in; 0 when he is. Other codes say no more than that.</summary>
public enum JoinReturnCode : short
{
    /// <summary>His token has run out: he gets a new one with his session data.</summary>
    RenewToken = -12,

    /// <summary>The server can't write anything down.</summary>
    DiskFull = -13,
}

/// <summary>
/// The player is in: who he is here, and the rules of the service. Each area declares what it has to say beside its messages.
/// </summary>
public sealed partial record JoinAnswer
{
    [Key(254)] public int Actor { get; set; }

    [Key(14)] public PlanetOwnershipType Ownership { get; set; }

    [JsonKey(224)] public UserProfileData UserProfile { get; set; } = new();

    [Key(170)] public QBGameType GameType { get; set; }

    [Key(16)] public Region Region { get; set; }

    [Key(168)] public ClientSettingFlags ClientSettings { get; set; }

    /// <summary>Who may come back to life where he died: 1 registered players, 4 guests.</summary>
    [Key(233)] public int ReviveFlags { get; set; }

    [Key(226)] public string MainPageAddress { get; set; } = "";

    /// <summary>Where the web services of the game are.</summary>
    [Key(174)] public string ApiAddress { get; set; } = "";

    [Key(104)] public string StreamedFilesAddress { get; set; } = "";

    /// <summary>Announces that the server knows the extensions of the standard protocol. Others leave it out.</summary>
    [Key(240, Extension = true)] public bool? UsesExtensions { get; set; }
}

/// <summary>The client has its screens and asks for the world.</summary>
[Operation(QBOperationCodes.Syncronize)]
public sealed record Syncronize : IOperation;

/// <summary>The server asks whether the client is still there.</summary>
[Event(QBEventCodes.SyncronizePing)]
public sealed record SyncronizePinged : IEvent;

/// <summary>The client is.</summary>
[Operation(QBOperationCodes.SyncronizePing)]
public sealed record SyncronizePing : IOperation;

/// <summary>The player stands in the world.</summary>
[Operation(QBOperationCodes.StartSessionTime)]
public sealed record StartSessionTime : IOperation;

/// <summary>Something to be counted.</summary>
/// <param name="Value">Left out when it is 0.</param>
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

/// <summary>Something went wrong on the server, in words for the player.</summary>
[Event(QBEventCodes.ServerError)]
public sealed record ServerFailed([Key(245)] string Text) : IEvent;

/// <summary>Properties of the connection's room.</summary>
[Event(QBEventCodes.PropertiesChanged)]
public sealed record PropertiesChanged([Key(251)] ParameterTable Properties) : IEvent;

/// <summary>What a client reports to be counted.</summary>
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

/// <summary>What a client knows about its session when it joins.</summary>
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

/// <summary>The platform that a client was built for.</summary>
public enum BuildTarget : byte
{
    StandAlone = 1,
    WebGL = 2,
    Android = 3,
    IOS = 4,
}
