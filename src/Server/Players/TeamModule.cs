using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Manages the teams. The teams of a world are those with a spawn point.</summary>
sealed class TeamModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. How long players can return to their previous team.</summary>
    public const int MaxAbsence = 120_000;

    /// <summary>Players who have left, their teams, when they left, and whether it was because their connection failed.</summary>
    readonly Dictionary<SharedRecord<ProfileRecord>, (QBTeam Team, int Since, bool IsLost)> absent = [];

    /// <summary>Teams that may have lost their last spawn point. This is checked once, however many are removed together.</summary>
    readonly HashSet<QBTeam> losing = [];

    // The client has already changed the team, so it also has to be notified if the player does that too often.
    public override void Register(OperationTable operations) => operations.On<SetTeam>(Permission.Present, SetTeam, new(1, 10),
        refuse: static sender => sender.Send(new TeamSet(sender.Actor, sender.Team)));

    public override void AddToAnswer(Player joiner, JoinAnswer answer) => answer.Team = joiner.Team;

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.Team = other.Team;

    /// <summary>The teams of this world. Spawn points for everybody don't count as a team.</summary>
    public IReadOnlySet<QBTeam> Present => World.Objects.Select(start => start.StartingTeam).OfType<QBTeam>()
        .Where(team => team != QBTeam.None).ToHashSet();

    public override void OnLeaving(Player player)
    {
        foreach (var (account, (_, since, _)) in absent)
            if (Room.Time - since > MaxAbsence)
                absent.Remove(account);
        if (player.IsPresent)
            absent[player.Account] = (player.Team, Room.Time, player.Connection.HasFailed);
    }

    /// <summary>Whether the connection of the account's player has failed recently.</summary>
    public bool HasLost(SharedRecord<ProfileRecord> account) =>
        absent.TryGetValue(account, out var before) && before.IsLost && Room.Time - before.Since <= MaxAbsence;

    /// <summary>
    /// Returning players get their previous team, because often they only lost the connection. New players join the smallest team.
    /// </summary>
    public QBTeam Choose(SharedRecord<ProfileRecord> account) =>
        // It isn't removed yet, because the connection may be lost again while the client is loading.
        absent.TryGetValue(account, out var before) && Room.Time - before.Since <= MaxAbsence && Present.Contains(before.Team)
            ? before.Team
            : ChooseWeakest();

    QBTeam ChooseWeakest() => Present.DefaultIfEmpty(QBTeam.Blue).Order().MinBy(team => Room.Players.Count(player => player.Team == team));

    /// <summary>Whether an object belongs to the player's team, in a world with several teams.</summary>
    public bool AreOnOneSide(Player player, WorldObjectNode thing) =>
        Room.FindPlayer(thing.OwnerActorNr)?.Team == player.Team && Present.Count > 1;

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        if (worldObject.StartingTeam is { } team && losing.Add(team))
            Room.AfterResponse(() =>
            {
                losing.Remove(team);
                OnStartGone(team);
            });
    }

    /// <summary>
    /// If the team has lost its last spawn point, its players join the first remaining team. Clients do the same by themselves.
    /// </summary>
    public void OnStartGone(QBTeam team)
    {
        var left = Present;
        if (team == QBTeam.None || left.Contains(team))
            return;
        foreach (var player in Room.Players.Where(player => player.Team == team))
            player.Team = left.DefaultIfEmpty(QBTeam.None).Min();
    }

    /// <summary>A spawn point for the player.</summary>
    public Pose StartOf(Player player)
    {
        var own = StartsOf(player.Team);
        if (own.Length == 0)
            own = StartsOf(QBTeam.None);
        // The spawn points of classes are only for players who take them.
        if (own.Where(start => start.WorldObjectType != WorldObjectType.AvatarSpawnRoleCreator).ToArray() is { Length: > 0 } usual)
            own = usual;
        return own.Length == 0 ? Pose.Identity : Pose.Of(own[player.Actor % own.Length], World);

        WorldObjectNode[] StartsOf(QBTeam team) => [.. World.Objects.Where(start => start.StartingTeam == team)];
    }

    /// <summary>Whether no spawn point would remain without this object.</summary>
    public bool IsLastSpawnPoint(WorldObjectNode worldObject) =>
        World.Tree(worldObject).Any(part => part.StartingTeam != null)
        && World.Objects.Count(other => other.StartingTeam != null) == World.Tree(worldObject).Count(part => part.StartingTeam != null);

    void SetTeam(Player sender, SetTeam request)
    {
        if (request.Team == sender.Team)
            return;
        Room.Get<RoundModule>().Forget(sender);
        if (World.Objects.Any(start => start.StartingTeam == request.Team))
            sender.Team = request.Team;
        if (Room.Mode == QBGameMode.Play)
            Room.Get<PickupModule>().Empty(sender);
        Room.Get<RespawnModule>().StartAnew(sender);
        // The client has already changed the team, so it also has to be notified of a rejection.
        Room.Broadcast(new TeamSet(sender.Actor, sender.Team));
    }
}
