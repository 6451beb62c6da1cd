using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// The figures by which players are in the world. Each player owns one for playing, and builders a second one for building;
/// exactly one of them is the player's active one.
/// </summary>
sealed class FigureArea(Room room) : Area(room)
{
    static readonly ObjectKind bodyKind = ObjectKinds.Of(BlueprintType.Body);

    readonly Dictionary<Player, (int Play, int Build, int Body)> figures = [];
    Prototype[]? bodyPrototypes;

    public override void Register(OperationTable operations) => operations.On<SetActiveSpawnRole>(Right.Present, Activate);

    public override void OnJoining(Player joiner)
    {
        bodyPrototypes ??= [.. bodyKind.Parts.Select(CreateModel)];
        var start = Room.Get<TeamArea>().StartOf(joiner);
        int play = CreateFigure(joiner, WorldObjectType.PlayModeAvatar, start, out int body);
        int build = Room.Mode == QBGameMode.Play ? -1 : CreateFigure(joiner, WorldObjectType.BuildModeAvatar, start, out _);
        joiner.Roles.activeSpawnRole = build < 0 ? play : build;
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
        int[] known = [.. bodyPrototypes!.Select(prototype => prototype.Id)];
        foreach (int id in newcomer.Roles.spawnRoleAvatarIds)
            Room.SendPart(others, Find(id), newcomer.Actor, known);
    }

    public override void OnLeaving(Player player)
    {
        figures.Remove(player);
        foreach (int id in player.Roles.spawnRoleAvatarIds)
            if (World.Find(id) is { } figure)
                Room.Remove(figure, player);
    }

    int CreateFigure(Player player, WorldObjectType type, Pose start, out int body)
    {
        var figure = World.Create(type, World.Root.Id, start.Position, start.Rotation, owner: player.Actor);
        World.MakeTemporary(figure);
        body = World.CreateWhole(bodyKind, figure.Id, Vector3.Zero, part => bodyPrototypes![Array.IndexOf(bodyKind.Parts, part)]).Id;
        player.Roles.spawnRoleAvatarIds.Add(figure.Id);
        return figure.Id;
    }

    /// <summary>All players show the same one. It stays when the last of them goes.</summary>
    Prototype CreateModel(ObjectPart part)
    {
        var prototype = World.CreatePrototype(StockBody.CubesOf(part.Name), StockBody.CubeSize, isTemporary: true);
        prototype.InstanceCount++;
        return prototype;
    }

    void Activate(Player sender, SetActiveSpawnRole wish)
    {
        var before = Find(sender.Roles.activeSpawnRole);
        // The client stands still until it hears which figure it is now, so a refusal names the one it was.
        if (sender.Roles.spawnRoleAvatarIds.Contains(wish.Avatar))
            sender.Roles.activeSpawnRole = wish.Avatar;
        var figure = Find(sender.Roles.activeSpawnRole);
        // Who tries out what he builds goes on where he flew, and flies on from where he did last.
        var place = before.WorldObjectType == WorldObjectType.BuildModeAvatar ? before : figure;
        var pose = place.WorldObjectType == WorldObjectType.PlayModeAvatar
            ? Room.Get<TeamArea>().StartOf(sender)
            : new Pose(place.Position, place.Rotation, Vector3.One);
        Room.ToAll(new SpawnRoleActivated(sender.Actor, figure.Id, pose.Position, pose.Rotation));
    }
}
