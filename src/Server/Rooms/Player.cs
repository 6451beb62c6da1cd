using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Somebody in a room. Who it is comes from the session that was redeemed, never from what the client says.</summary>
public sealed class Player(HostConnection connection, Session session, Room room, int actor)
{
    OperationHandler? hear;

    public HostConnection Connection { get; } = connection;

    public Session Session { get; } = session;

    /// <summary>The account, which other worlds may know and change as well.</summary>
    public SharedRecord<ProfileRecord> Account { get; } = session.Account;

    /// <summary>The account as it is now. Only <see cref="Account"/> changes it.</summary>
    public ProfileRecord Profile => Account.Value;

    public Room Room { get; } = room;

    /// <summary>The number by which the room's clients know this player.</summary>
    public int Actor { get; } = actor;

    public BuildTarget BuildTarget { get; init; }

    public string Region => Session.Language;

    public PlanetOwnershipType Ownership { get; set; }

    public QBTeam Team { get; set; } = QBTeam.None;

    /// <summary>The figures that the player can be, and the one that it is.</summary>
    public SpawnRolesRuntimeData Roles { get; } = new();

    /// <summary>Why he doesn't get the world; null when he does.</summary>
    public PlayerRemoved? Refused { get; set; }

    /// <summary>He has been told to go, and does nothing more until he has.</summary>
    public bool MustGo { get; set; }

    /// <summary>Whether this player has got the world and hears what happens in it.</summary>
    public bool IsPresent { get; set; }

    /// <summary>When he last did something, in ms of the room's time. Clients say nothing while their players do nothing.</summary>
    public int LastHeard { get; internal set; } = room.Time;

    /// <summary>What is to be done with him as soon as he is present.</summary>
    internal List<Action<Player>> Expected { get; } = [];

    public bool Has(Right right) => right switch
    {
        Right.Join => true,
        _ when MustGo => false,
        Right.Present => IsPresent,
        Right.Build => IsPresent && Room.Mode == QBGameMode.Edit && Ownership != PlanetOwnershipType.None,
        Right.Shape => IsPresent && Room.Mode == QBGameMode.CharacterEditor || Has(Right.Build),
        Right.Own => IsPresent && Room.Mode == QBGameMode.Edit && Ownership == PlanetOwnershipType.Owner,
        _ => IsPresent && Profile.User.IsAdmin,
    };

    /// <inheritdoc cref="Session.Spends"/>
    public bool Spends(object deed, Rate rate, double amount = 1) => Session.Spends(Room.Server.Clock, deed, rate, amount);

    /// <summary>What its client asks for.</summary>
    internal OperationHandler Hear => hear ??= (code, parameters) => Room.Handle(this, code, parameters);

    public void Send<T>(T message) where T : IEvent => Connection.Send(message);

    public override string ToString() => $"{Profile.Name} ({Actor})";
}
