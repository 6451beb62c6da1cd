using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The teams of a world are those that have a place to start from.</summary>
sealed class TeamArea(Room room) : Area(room)
{
    static readonly Dictionary<WorldObjectType, QBTeam> spawnPoints = new()
    {
        { WorldObjectType.SpawnPoint, QBTeam.Blue },
        { WorldObjectType.SpawnPointBlue, QBTeam.Blue },
        { WorldObjectType.SpawnPointRed, QBTeam.Red },
        { WorldObjectType.SpawnPointGreen, QBTeam.Green },
        { WorldObjectType.SpawnPointYellow, QBTeam.Yellow },
    };

    public override void Register(OperationTable operations) => operations.On<SetTeam>(Right.Present, SetTeam);

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.Team = other.Team;

    /// <summary>The team that a newcomer helps most.</summary>
    public QBTeam Choose() => World.Objects.Select(TeamOf).OfType<QBTeam>().DefaultIfEmpty(QBTeam.Blue).Distinct().Order()
        .MinBy(team => Room.Players.Count(player => player.Team == team));

    /// <summary>A place where the player starts.</summary>
    public Pose StartOf(Player player)
    {
        var own = World.Objects.Where(worldObject => TeamOf(worldObject) == player.Team).ToArray();
        return own.Length == 0 ? Pose.Identity : Pose.Of(own[player.Actor % own.Length], World);
    }

    /// <summary>Whether nobody could start any more without it.</summary>
    public bool IsLastSpawnPoint(WorldObjectNode worldObject) =>
        World.Tree(worldObject).Any(part => TeamOf(part) != null)
        && World.Objects.Count(other => TeamOf(other) != null) == World.Tree(worldObject).Count(part => TeamOf(part) != null);

    void SetTeam(Player sender, SetTeam wish)
    {
        if (World.Objects.Any(worldObject => TeamOf(worldObject) == wish.Team))
            sender.Team = wish.Team;
        // The client has changed over already, so it has to hear of a refusal too.
        Room.ToAll(new TeamSet(sender.Actor, sender.Team));
    }

    static QBTeam? TeamOf(WorldObjectNode worldObject)
    {
        if (spawnPoints.TryGetValue(worldObject.WorldObjectType, out var team))
            return team;
        bool isRole = worldObject.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator;
        return isRole && worldObject.Data?.GetValueOrDefault("team") is int roleTeam ? (QBTeam)roleTeam : null;
    }
}
