namespace Pavuro.Model;

/// <summary>A player has joined. Their avatar is in the world after the following <see cref="ActorReady"/>.</summary>
/// <param name="Region">A language and region such as en_US.</param>
[Event(QBEventCodes.Join)]
public sealed record PlayerJoined([Key(11)] int ProfileId, [Key(254)] int Actor, [Key(154)] string Region,
    [Key(188)] BuildTarget BuildTarget, [Key(89)] QBTeam Team, [JsonKey(224)] UserProfileData UserProfile) : IEvent;

/// <summary>A player is in the world. When clients receive this for their own player, they can start playing.</summary>
[Event(QBEventCodes.SetActorReady)]
public sealed record ActorReady([Key(254)] int Actor) : IEvent;

[Event(QBEventCodes.Leave)]
public sealed record PlayerLeft([Key(254)] int Actor) : IEvent;

/// <summary>Notifies the player of a new player.</summary>
[Event(QBEventCodes.JoinNotification)]
public sealed record JoinNotified([Key(254)] int Actor) : IEvent;

/// <summary>Requests to change the player's team.</summary>
[Operation(QBOperationCodes.SetTeam)]
public sealed record SetTeam([Key(89)] QBTeam Team) : IOperation;

/// <summary>A player has changed teams, and respawns.</summary>
[Event(QBEventCodes.SetTeam)]
public sealed record TeamSet([Key(254)] int Actor, [Key(89)] QBTeam Team) : IEvent;

/// <summary>Reports that the player has reached a level.</summary>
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
