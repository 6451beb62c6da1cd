using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// The figures by which players are in the world. Each player owns one for playing, and builders a second one for building;
/// exactly one of them is the player's active one.
/// </summary>
sealed class FigureArea(Room room) : Area(room)
{
    // Every client has to build each figure.
    static readonly Rate roleRate = new(1, 5);

    readonly Dictionary<Player, (int Play, int Build, int Body)> figures = [];

    public override void Register(OperationTable operations)
    {
        operations.On<SetActiveSpawnRole>(Right.Present, Activate, new(2, 20));
        operations.Answer<CreateSpawnRole>(Right.Present, TakeRole, roleRate);
    }

    public override void OnJoining(Player joiner)
    {
        var start = Room.Get<TeamArea>().StartOf(joiner);
        int play = CreateFigure(joiner, WorldObjectType.PlayModeAvatar, start, out int body);
        int build = Room.Mode == QBGameMode.Play ? -1 : CreateFigure(joiner, WorldObjectType.BuildModeAvatar, start, out _);
        joiner.Roles.SetActiveSpawnRole(build < 0 ? play : build);
        figures.Add(joiner, (play, build, body));
    }

    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        var (play, build, body) = figures[joiner];
        setup.RoleDefaults.spawnRolesDefaultTypeWoIDMap.Add(DefaultSpawnRoleType.DefaultPlayModeSpawnRole, play);
        if (build >= 0)
            setup.RoleDefaults.spawnRolesDefaultTypeWoIDMap.Add(DefaultSpawnRoleType.BuildModeSpawnRole, build);
        setup.Roles = joiner.Roles;
        setup.Body = body;
    }

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.Roles = other.Roles;

    /// <summary>Gives those who are there already the figures of a newcomer, after they have heard whose they are.</summary>
    public void ShowTo(IEnumerable<Player> others, Player newcomer)
    {
        Room.ToOthers(newcomer, new SpawnRolesTold(newcomer.Roles, newcomer.Actor));
        var shown = newcomer.Roles.spawnRoleAvatarIds.SelectMany(id => World.Tree(Find(id))).Select(World.PrototypeOf).OfType<Prototype>()
            .CountBy(model => model).ToArray();
        // What somebody else shows, too, they have already.
        HashSet<int> known = [.. shown.Where(model => model.Key.InstanceCount > model.Value).Select(model => model.Key.Id)];
        foreach (int id in newcomer.Roles.spawnRoleAvatarIds)
        {
            Room.SendPart(others, Find(id), newcomer.Actor, known);
            known.UnionWith(shown.Select(model => model.Key.Id));
        }
    }

    public override void OnLeaving(Player player)
    {
        figures.Remove(player);
        foreach (int id in player.Roles.spawnRoleAvatarIds)
            if (World.Find(id) is { } figure)
                Room.Remove(figure, player);
    }

    static bool IsBuilding(WorldObjectNode figure) => figure.WorldObjectType == WorldObjectType.BuildModeAvatar;

    int CreateFigure(Player player, WorldObjectType type, Pose start, out int body)
    {
        var figure = World.Create(type, World.Root.Id, start.Position, start.Rotation, owner: player.Actor);
        World.MakeTemporary(figure);
        body = Room.Get<AvatarArea>().CreateBody(player, figure).Id;
        player.Roles.AddSpawnRole(figure.Id);
        return figure.Id;
    }

    void Activate(Player sender, SetActiveSpawnRole wish) =>
        // The client stands still until it hears which figure it is now, so a refusal names the one it was.
        Become(sender, Find(sender.Roles.spawnRoleAvatarIds.Contains(wish.Avatar) ? wish.Avatar : sender.Roles.activeSpawnRole),
            start: null);

    void TakeRole(Player sender, CreateSpawnRole wish)
    {
        var shown = Room.Get<RoleArea>().FindFigure(sender, wish.Creator);
        var clone = World.Clone(shown, sender.Actor, previewOwner: 0, toRootGroup: true);
        var figure = Find(clone.FirstObject);
        World.MakeTemporary(figure);
        sender.Roles.AddSpawnRole(figure.Id);
        Room.ToAll(new WorldObjectTreeCloned(sender.Actor, ToRootGroup: true, PreviewOwner: 0, [shown.Id, figure.Id], clone.FirstLink,
            clone.FirstObjectLink));
        Become(sender, figure, Pose.Of(Find(wish.Creator), World));
    }

    /// <param name="start">Null for one of his team's.</param>
    void Become(Player player, WorldObjectNode figure, Pose? start)
    {
        var before = Find(player.Roles.activeSpawnRole);
        if (before != figure)
        {
            Room.Get<SeatArea>().Free(before);
            player.Roles.SetActiveSpawnRole(figure.Id);
            // Who tries out what he builds finds it as players do, unless another is at it already.
            if (IsBuilding(before) && Room.Players.All(other => other == player || IsBuilding(Find(other.Roles.activeSpawnRole))))
                Room.StartRound();
        }
        // Who tries out what he builds goes on where he flew, and flies on from where he did last.
        var place = IsBuilding(before) ? before : figure;
        var pose = place.WorldObjectType == WorldObjectType.PlayModeAvatar
            ? start ?? Room.Get<TeamArea>().StartOf(player)
            : new Pose(place.Position, place.Rotation, Vector3.One);
        if (before != figure)
        {
            // What he carried as somebody else he has no longer.
            (figure.Position, figure.Rotation) = (pose.Position, pose.Rotation);
            Room.Get<DeliveryArea>().Free(player);
        }
        Room.ToAll(new SpawnRoleActivated(player.Actor, figure.Id, pose.Position, pose.Rotation));
        // The role of before is over. He gets a new figure when he takes it again.
        var (play, build, _) = figures[player];
        if (before == figure || before.Id == play || before.Id == build)
            return;
        player.Roles.RemoveSpawnRole(before.Id);
        Room.Remove(before);
    }
}
