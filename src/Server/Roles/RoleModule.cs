using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The classes that a world offers, who may take them, and their bodies.</summary>
sealed class RoleModule(Room room) : RoomModule(room)
{
    // An avatar and its body have ten objects. More may have been put inside, and each player who takes the class would get a copy.
    const int MaxObjects = 100;

    AvatarStore Avatars => Room.Server.Get<AvatarStore>();

    public override void Register(OperationTable operations)
    {
        operations.On<GetAvatarBodies>(Permission.Build,
            (sender, _) => Room.SendQuery([sender], QueryType.Bodies, sender.Actor, RoleBodies.OfferTo(sender.Profile, Avatars)),
            new(1, 5));
        operations.On<SetSpawnRoleBody>(Permission.Build, SetBody, new(2, 20));
    }

    /// <summary>Finds the avatar of a class that the player may take.</summary>
    public WorldObjectNode FindAvatar(Player player, int creator)
    {
        var (role, avatar) = FindRole(creator);
        if (role.StartingTeam is { } team and not QBTeam.None && team != player.Team)
            throw new RejectedException($"{role} is for {team}");
        if (role.GetSetting<int>("RequiredRank") > (int)Room.Get<TierModule>().ProgressOf(player).GetGamePassTierWithPreview())
            throw new RejectedException($"{role} requires a higher tier");
        if (World.Tree(avatar).Count > MaxObjects)
            throw new RejectedException($"{role} has too many objects");
        return avatar;
    }

    void SetBody(Player sender, SetSpawnRoleBody request)
    {
        var (role, avatar) = FindRole(request.Creator);
        CheckEditable(sender, role);
        var (oldBody, oldCopy) = (World.PartOf(role, AvatarAttributeSettingType.BodyIdKey),
            avatar.Members.Find(member => member.Kind == ObjectKinds.Of(BlueprintType.Body)));
        Room.Get<EditLockModule>().CheckIsEmpty(sender, oldBody);
        var body = RoleBodies.Create(World, role, request.Body, sender.Profile, Avatars)
            ?? throw new RejectedException($"No body {request.Body}");
        var copy = World.PutCopy(body, avatar);
        Blueprints.Children(role.Data)![AvatarAttributeSettingType.BodyIdKey] = body.Id;
        World.Touch(role);
        Room.SendPart(Room.Players, body, instigator: 0);
        Room.SendPart(Room.Players, copy, instigator: 0, knownPrototypes: World.Prototypes.Keys.ToArray());
        Room.Broadcast(new SpawnRoleBodySet(new()
        {
            spawnRoleCreatorWoId = role.Id,
            deletedBodyWoId = oldBody.Id, addedBodyWoId = body.Id,
            deletedProtoBodyWoId = oldCopy?.Id ?? -1, addedProtoBodyWoId = copy.Id,
        }));
        // The clients have already removed them.
        Room.RemoveSilently(oldBody);
        if (oldCopy != null)
            Room.RemoveSilently(oldCopy);
    }

    (WorldObjectNode Role, WorldObjectNode Avatar) FindRole(int id)
    {
        var role = Find(id);
        return (role, World.BodyOf(role) ?? throw new RejectedException($"{role} isn't a class"));
    }
}
