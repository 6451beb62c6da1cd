using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// The avatars of the players. Each player has one for playing, and builders have a second one for building. Exactly one of them is active.
/// </summary>
sealed class PlayerAvatarModule(Room room) : RoomModule(room)
{
    // Every client has to build each avatar.
    static readonly RateLimit roleRate = new(1, 5);

    /// <summary>Faster than players can press keys: the client waits for its avatar, so a rejection would end the game for them.</summary>
    static readonly RateLimit activationRate = new(10, 40);

    readonly Dictionary<Player, (int Play, int Build, int Body)> avatars = [];

    /// <summary>Whether any player isn't building. In the editor, these are playtests.</summary>
    public bool IsAnyPlaying =>
        Room.Players.Any(static player => player.IsPresent && player.Avatar is { } avatar && !IsBuilding(avatar));

    public override void Register(OperationTable operations)
    {
        operations.On<SetActiveSpawnRole>(Permission.Present, Activate, activationRate);
        // Builders playtest with a class, and could copy objects just as often.
        operations.Answer<CreateSpawnRole>(Permission.Present, TakeRole, Room.Mode == QBGameMode.Edit ? activationRate : roleRate);
    }

    public override void OnJoining(Player joiner)
    {
        var start = Room.Get<TeamModule>().StartOf(joiner);
        int play = CreateAvatar(joiner, WorldObjectType.PlayModeAvatar, start, out int body);
        int build = Room.Mode == QBGameMode.Play ? -1 : CreateAvatar(joiner, WorldObjectType.BuildModeAvatar, start, out _);
        joiner.Roles.SetActiveSpawnRole(build < 0 ? play : build);
        avatars.Add(joiner, (play, build, body));
    }

    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        var (play, build, body) = avatars[joiner];
        setup.RoleDefaults.spawnRolesDefaultTypeWoIDMap.Add(DefaultSpawnRoleType.DefaultPlayModeSpawnRole, play);
        if (build >= 0)
            setup.RoleDefaults.spawnRolesDefaultTypeWoIDMap.Add(DefaultSpawnRoleType.BuildModeSpawnRole, build);
        setup.Roles = joiner.Roles;
        setup.Body = body;
    }

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.Roles = other.Roles;

    /// <summary>Sends the avatars of a new player to the others, after the message that says who owns them.</summary>
    public void ShowTo(IEnumerable<Player> others, Player joiner)
    {
        Room.BroadcastExcept(joiner, new SpawnRolesSent(joiner.Roles, joiner.Actor));
        var shown = joiner.Roles.spawnRoleAvatarIds.SelectMany(id => World.Tree(Find(id))).Select(World.PrototypeOf).OfType<Prototype>()
            .CountBy(model => model).ToArray();
        // The others already have the models that are used elsewhere too.
        HashSet<int> known = [.. shown.Where(model => model.Key.InstanceCount > model.Value).Select(model => model.Key.Id)];
        foreach (int id in joiner.Roles.spawnRoleAvatarIds)
        {
            Room.SendPart(others, Find(id), joiner.Actor, known);
            known.UnionWith(shown.Select(model => model.Key.Id));
        }
    }

    public override void OnLeaving(Player player)
    {
        avatars.Remove(player);
        foreach (int id in player.Roles.spawnRoleAvatarIds)
            if (World.Find(id) is { } avatar)
                Room.Remove(avatar, player);
    }

    static bool IsBuilding(WorldObjectNode avatar) => avatar.WorldObjectType == WorldObjectType.BuildModeAvatar;

    int CreateAvatar(Player player, WorldObjectType type, Pose start, out int body)
    {
        var avatar = World.Create(type, World.Root.Id, start.Position, start.Rotation, owner: player.Actor);
        World.MakeTemporary(avatar);
        body = Room.Get<AvatarModule>().CreateBody(player, avatar).Id;
        player.Roles.AddSpawnRole(avatar.Id);
        return avatar.Id;
    }

    void Activate(Player sender, SetActiveSpawnRole request)
    {
        var current = FindAvatar(sender);
        if (request.Avatar != current.Id && sender.Roles.spawnRoleAvatarIds.Contains(request.Avatar))
        {
            Become(sender, Find(request.Avatar), start: null);
            return;
        }
        // The client doesn't move until it receives its active avatar. For the others, nothing has changed.
        var pose = Pose.Of(current, World);
        sender.Send(new SpawnRoleActivated(sender.Actor, current.Id, pose.Position, pose.Rotation));
    }

    void TakeRole(Player sender, CreateSpawnRole request)
    {
        var shown = Room.Get<RoleModule>().FindAvatar(sender, request.Creator);
        var clone = World.Clone(shown, sender.Actor, previewOwner: 0, toRootGroup: true);
        var avatar = Find(clone.FirstObject);
        World.MakeTemporary(avatar);
        sender.Roles.AddSpawnRole(avatar.Id);
        Room.Broadcast(new WorldObjectTreeCloned(sender.Actor, ToRootGroup: true, PreviewOwner: 0, [shown.Id, avatar.Id], clone.FirstLink,
            clone.FirstObjectLink));
        Become(sender, avatar, Pose.Of(Find(request.Creator), World));
    }

    /// <summary>Switches to another avatar.</summary>
    /// <param name="start">Null for a spawn point of the player's team.</param>
    void Become(Player player, WorldObjectNode avatar, Pose? start)
    {
        var before = FindAvatar(player);
        // A playtest starts a new round, unless another player is already playing.
        bool startsRound = !IsAnyPlaying;
        Room.Get<SeatModule>().Free(before);
        Room.Get<HealthModule>().Leave(player);
        player.Roles.SetActiveSpawnRole(avatar.Id);
        // Whatever the previous avatar has suffered, this one has full health.
        Room.Get<HealthModule>().Renew(player);
        if (startsRound)
            Room.StartRound();
        // A playtest starts where the builder was flying. Afterwards, the builder continues from there.
        var place = IsBuilding(before) ? before : avatar;
        var pose = place.WorldObjectType == WorldObjectType.PlayModeAvatar
            ? start ?? Room.Get<TeamModule>().StartOf(player)
            : new Pose(place.Position, place.Rotation, Vector3.One);
        (avatar.Position, avatar.Rotation) = (pose.Position, pose.Rotation);
        // The player drops the object that the previous avatar carried.
        Room.Get<DeliveryModule>().Free(player);
        Room.Broadcast(new SpawnRoleActivated(player.Actor, avatar.Id, pose.Position, pose.Rotation));
        // The avatar of the previous class is removed. Taking the class again creates a new one.
        var (play, build, _) = avatars[player];
        if (before.Id == play || before.Id == build)
            return;
        player.Roles.RemoveSpawnRole(before.Id);
        Room.Remove(before);
    }
}
