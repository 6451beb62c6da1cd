using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>A player in a room. The identity comes from the redeemed session, never from the client.</summary>
public sealed class Player(HostConnection connection, Session session, Room room, int actor)
{
    OperationHandler? handleOperation;

    public HostConnection Connection { get; } = connection;

    public Session Session { get; } = session;

    /// <summary>The account. Other worlds can read and change it at the same time.</summary>
    public SharedRecord<ProfileRecord> Account { get; } = session.Account;

    /// <summary>The current state of the account. Use <see cref="Account"/> to change it.</summary>
    public ProfileRecord Profile => Account.Value;

    public Room Room { get; } = room;

    /// <summary>The player's id in the messages of this room.</summary>
    public int Actor { get; } = actor;

    public BuildTarget BuildTarget { get; init; }

    public string Region => Session.Region;

    public PlanetOwnershipType Ownership { get; set; }

    public QBTeam Team { get; set; } = QBTeam.None;

    /// <summary>The player's avatars, and which one is active.</summary>
    public SpawnRolesRuntimeData Roles { get; } = new();

    /// <summary>The active avatar. Null before the player receives the world, and after they have left.</summary>
    public WorldObjectNode? Avatar => Room.World.Find(Roles.activeSpawnRole);

    /// <summary>Why the player may not enter the world; null if they may.</summary>
    public PlayerRemoved? Refused { get; set; }

    /// <summary>The player has been kicked. Until the client disconnects, its operations are rejected.</summary>
    public bool IsKicked { get; set; }

    /// <summary>Whether the client handles <see cref="CrystalsTaken"/>. Older ones would show an error to the player.</summary>
    public bool KnowsCrystalsTaken { get; set; }

    /// <summary>Whether the player has received the world and receives its events.</summary>
    public bool IsPresent { get; set; }

    /// <summary>Time of the last operation, in ms of the room's clock. Clients send nothing while their players do nothing.</summary>
    public int LastOperationTime { get; internal set; } = room.Time;

    /// <summary>Actions that run as soon as the player is present.</summary>
    internal List<Action<Player>> Expected { get; } = [];

    public bool Has(Permission right) => right switch
    {
        Permission.Join => true,
        _ when IsKicked => false,
        Permission.Present => IsPresent,
        Permission.Build => IsPresent && Room.Mode == QBGameMode.Edit && Ownership != PlanetOwnershipType.None,
        Permission.Shape => IsPresent && Room.Mode == QBGameMode.CharacterEditor || Has(Permission.Build),
        Permission.Own => IsPresent && Room.Mode == QBGameMode.Edit && Ownership == PlanetOwnershipType.Owner,
        _ => IsPresent && Profile.User.IsAdmin,
    };

    /// <inheritdoc cref="Session.TryAcquire"/>
    public bool TryAcquire(object action, RateLimit rate, double amount = 1) => Session.TryAcquire(Room.Server.Clock, action, rate, amount);

    /// <summary>Handles the operations of the player's client.</summary>
    internal OperationHandler HandleOperation => handleOperation ??= (code, parameters) => Room.Handle(this, code, parameters);

    public void Send<T>(T message) where T : IEvent => Connection.Send(message);

    public override string ToString() => $"{Profile.Name} ({Actor})";
}
