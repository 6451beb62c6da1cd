namespace Pavuro.Model;

/// <summary>The first word of every client: where and as whom it wants to play.</summary>
/// <param name="RenewalsLeft">How often the token may still be renewed.</param>
[Operation(QBOperationCodes.Join)]
public sealed record JoinGame([Key(86)] int World, [Key(116)] QBGameMode GameMode, [Key(154)] string Language, [Key(167)] string Token,
    [Key(171)] string NewToken, [Key(172)] string NewWorldName, [Key(188)] BuildTarget BuildTarget, [Key(209)] int RenewalsLeft,
    [Key(217)] string ClientVersion, [Key(207)] JoinSessionFlags Flags) : IOperation<JoinAnswer>;

/// <summary>The player is in: who he is here, and the rules of the service.</summary>
/// <param name="Prices">By the names of the tables; each is an array of numbers that begins with the gold.</param>
/// <param name="MarketPlaceLevel">The level from which a player may sell.</param>
/// <param name="PublishLevel">The level from which a player may publish.</param>
/// <param name="PostGameAdInterval">In seconds, as all other intervals here.</param>
/// <param name="ReviveFlags">Who may come back to life where he died: 1 registered players, 4 guests.</param>
/// <param name="ApiAddress">Where the web services of the game are.</param>
public sealed record JoinAnswer([Key(182)] DataDictionary Prices, [Key(181)] int MarketPlaceLevel, [Key(184)] int PublishLevel,
    [Key(170)] QBGameType GameType, [Key(16)] Region Region, [Key(254)] int Actor, [Key(14)] PlanetOwnershipType Ownership,
    [JsonKey(224)] UserProfileData UserProfile, [Key(212)] bool ThemesEnabled, [Key(89)] QBTeam Team,
    [Key(168)] ClientSettingFlags ClientSettings, [Key(215)] int PostGameAdInterval, [Key(233)] int ReviveFlags,
    [Key(225)] string AdConsentAddress, [Key(226)] string MainPageAddress, [Key(228)] int GuestPromotionInterval,
    [Key(229)] string GuestPromotionAddress, [Key(230)] bool GuestPromotionRedirects, [Key(231)] bool ElitePromotionEnabled,
    [Key(232)] int ElitePromotionInterval, [Key(236)] bool AdTimeoutCounts, [Key(234)] int AdTimeout, [Key(239)] int AdPause,
    [Key(82)] bool IsPublished, [Key(174)] string ApiAddress, [Key(104)] string StreamedFilesAddress);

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
