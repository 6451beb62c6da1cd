using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The teams of a world are those that have a place to start from.</summary>
sealed class TeamArea(Room room) : Area(room)
{
    // In ms: so long a player's place in his team waits for him.
    const int LongestAbsence = 120_000;

    /// <summary>Who has gone, from which team, and when.</summary>
    readonly Dictionary<SharedRecord<ProfileRecord>, (QBTeam Team, int Since)> absent = [];

    /// <summary>Who may just have lost the last: that is found out once, however many go together.</summary>
    readonly HashSet<QBTeam> losing = [];

    public override void Register(OperationTable operations) => operations.On<SetTeam>(Right.Present, SetTeam, new(1, 10));

    public override void AddToAnswer(Player joiner, JoinAnswer answer) => answer.Team = joiner.Team;

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.Team = other.Team;

    /// <summary>Where everybody may start, that makes no team.</summary>
    public IReadOnlySet<QBTeam> Present => World.Objects.Select(start => start.StartingTeam).OfType<QBTeam>()
        .Where(team => team != QBTeam.None).ToHashSet();

    public override void OnLeaving(Player player)
    {
        foreach (var (account, (_, since)) in absent)
            if (Room.Time - since > LongestAbsence)
                absent.Remove(account);
        if (player.IsPresent)
            absent[player.Account] = (player.Team, Room.Time);
    }

    /// <summary>Whoever comes back gets his own team, often only his line was broken; a newcomer the one that he helps most.</summary>
    public QBTeam Choose(SharedRecord<ProfileRecord> account) =>
        absent.Remove(account, out var before) && Room.Time - before.Since <= LongestAbsence && Present.Contains(before.Team)
            ? before.Team
            : ChooseWeakest();

    QBTeam ChooseWeakest() => Present.DefaultIfEmpty(QBTeam.Blue).Order().MinBy(team => Room.Players.Count(player => player.Team == team));

    /// <summary>Whether something belongs to the player's side, in a world with several.</summary>
    public bool AreOnOneSide(Player player, WorldObjectNode thing) =>
        Room.Players.FirstOrDefault(owner => owner.Actor == thing.OwnerActorNr)?.Team == player.Team && Present.Count > 1;

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        if (worldObject.StartingTeam is { } team && losing.Add(team))
            Room.OnceAnswered(() =>
            {
                losing.Remove(team);
                OnStartGone(team);
            });
    }

    /// <summary>When it was a team's last, its players go to the first that is left. Their clients do that by themselves.</summary>
    public void OnStartGone(QBTeam team)
    {
        var left = Present;
        if (team == QBTeam.None || left.Contains(team))
            return;
        foreach (var player in Room.Players.Where(player => player.Team == team))
            player.Team = left.DefaultIfEmpty(QBTeam.None).Min();
    }

    /// <summary>A place where the player starts.</summary>
    public Pose StartOf(Player player)
    {
        var own = StartsOf(player.Team);
        if (own.Length == 0)
            own = StartsOf(QBTeam.None);
        // The places of roles are for those who take them.
        if (own.Where(start => start.WorldObjectType != WorldObjectType.AvatarSpawnRoleCreator).ToArray() is { Length: > 0 } usual)
            own = usual;
        return own.Length == 0 ? Pose.Identity : Pose.Of(own[player.Actor % own.Length], World);

        WorldObjectNode[] StartsOf(QBTeam team) => [.. World.Objects.Where(start => start.StartingTeam == team)];
    }

    /// <summary>Whether nobody could start any more without it.</summary>
    public bool IsLastSpawnPoint(WorldObjectNode worldObject) =>
        World.Tree(worldObject).Any(part => part.StartingTeam != null)
        && World.Objects.Count(other => other.StartingTeam != null) == World.Tree(worldObject).Count(part => part.StartingTeam != null);

    void SetTeam(Player sender, SetTeam wish)
    {
        if (wish.Team == sender.Team)
            return;
        Room.Get<RoundArea>().Forget(sender);
        if (World.Objects.Any(start => start.StartingTeam == wish.Team))
            sender.Team = wish.Team;
        if (Room.Mode == QBGameMode.Play)
            Room.Get<PickupArea>().Empty(sender);
        Room.Get<PaceArea>().StartAnew(sender);
        // The client has changed over already, so it has to hear of a refusal too.
        Room.ToAll(new TeamSet(sender.Actor, sender.Team));
    }
}
