namespace Pavuro.Model;

/// <summary>Somebody has come; he is in the world with the <see cref="ActorReady"/> that follows.</summary>
/// <param name="Region">A language and region such as en_US.</param>
[Event(QBEventCodes.Join)]
public sealed record PlayerJoined([Key(11)] int ProfileId, [Key(254)] int Actor, [Key(154)] string Region,
    [Key(188)] BuildTarget BuildTarget, [Key(89)] QBTeam Team, [JsonKey(224)] UserProfileData UserProfile) : IEvent;

/// <summary>Somebody is in the world; whoever hears it of himself can play from here on.</summary>
[Event(QBEventCodes.SetActorReady)]
public sealed record ActorReady([Key(254)] int Actor) : IEvent;

[Event(QBEventCodes.Leave)]
public sealed record PlayerLeft([Key(254)] int Actor) : IEvent;

/// <summary>Tells the player that somebody has come.</summary>
[Event(QBEventCodes.JoinNotification)]
public sealed record JoinNotified([Key(254)] int Actor) : IEvent;

/// <summary>The player wants to change over.</summary>
[Operation(QBOperationCodes.SetTeam)]
public sealed record SetTeam([Key(89)] QBTeam Team) : IOperation;

/// <summary>Somebody is in this team now, and begins anew.</summary>
[Event(QBEventCodes.SetTeam)]
public sealed record TeamSet([Key(254)] int Actor, [Key(89)] QBTeam Team) : IEvent;

/// <summary>The player has reached a level.</summary>
[Operation(QBOperationCodes.LevelChanged)]
public sealed record ReportLevel([Key(169)] int Level) : IOperation;

[Event(QBEventCodes.LevelChanged)]
public sealed record LevelChanged([Key(254)] int Actor, [Key(169)] int Level) : IEvent;

public sealed partial record JoinAnswer
{
    [Key(89)] public QBTeam Team { get; set; }
}

public sealed partial record PlayerRecord
{
    [Key(89)] public QBTeam Team { get; set; }
}
