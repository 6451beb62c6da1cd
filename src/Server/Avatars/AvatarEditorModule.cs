using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// The room in which a player edits their avatars. It shows all of them. Changes are saved immediately, and other worlds show them when the
/// player next joins.
/// </summary>
sealed class AvatarEditorModule(Room room) : RoomModule(room)
{
    const int PictureSize = 512;

    // Each creates, saves and sends a whole body.
    static readonly RateLimit making = new(0.5, 10);

    /// <summary>The body of each avatar, by the id of the avatar.</summary>
    readonly OrderedDictionary<int, int> bodies = [];

    /// <summary>Avatars whose cubes haven't been saved yet.</summary>
    readonly HashSet<int> changed = [];

    AvatarStore Avatars => Room.Server.Get<AvatarStore>();

    public override void Register(OperationTable operations)
    {
        operations.Answer<SetActiveAvatar>(Permission.Shape, (sender, request) =>
        {
            int avatar = Find(sender, request.Avatar).Value.Id;
            sender.Account.Change(profile => profile.ActiveAvatar = avatar);
        });
        operations.On<GetResetAvatar>(Permission.Shape, (sender, request) =>
            Room.SendQuery([sender], QueryType.Item, sender.Actor, Avatars.OriginalOf(Find(sender, request.Avatar).Value.Id)), making);
        operations.Answer<ResetAvatar>(Permission.Shape, Reset, making);
    }

    public override void SendLists(Player joiner)
    {
        if (Room.Mode != QBGameMode.CharacterEditor)
            return;
        // The room may still be open from the last visit, and the player may have changed accessories in a world since.
        foreach (var avatar in Avatars.OwnedBy(joiner.Profile))
            Room.Get<AvatarModule>().ShowWorn(avatar.Value);
        ShowMissing(joiner);
        SendAll(joiner);
        joiner.Send(new ActiveAvatarSent(bodies[Avatars.ActiveOf(joiner.Profile)!.Value.Id]));
    }

    public override void Update()
    {
        foreach (int avatar in changed)
            Avatars.SaveBody(avatar, BodyModels.Write(part => World.PrototypeOf(World.PartOf(Find(bodies[avatar]), part.Name))!));
        changed.Clear();
    }

    /// <summary>Changes the cubes of a body, within the space of each part. Some cubes of each part have to remain.</summary>
    public void Shape(Player player, Prototype prototype, List<CubeDelta> deltas, byte[] bytes)
    {
        foreach (var (avatar, id) in bodies)
        {
            var body = Find(id);
            if (Array.Find(body.Kind.Parts, part => World.PrototypeOf(World.PartOf(body, part.Name)) == prototype)
                is not { Cubes: { } space } part)
                continue;
            var cells = deltas.GroupBy(delta => delta.Position).Select(cell => cell.Last()).ToArray();
            // Some bodies have hair beyond the space. Players can paint it, and undo its deletion.
            var original = new Lazy<Prototype>(() => BodyModels.Read(Avatars.OriginalOf(avatar))(part));
            if (!Array.TrueForAll(cells, cell => !cell.HasCube || space.Holds(cell.Position) || !original.Value[cell.Position].IsEmpty)
                || prototype.CubeCount + cells.Sum(cell => (cell.HasCube ? 1 : 0) - (prototype[cell.Position].IsEmpty ? 0 : 1))
                    < space.Fewest)
                throw new RejectedException("The body can't have this shape");
            Room.Get<CatalogModule>().CheckMaterials(player, prototype, deltas);
            World.ChangeCubes(prototype, deltas, bytes);
            changed.Add(avatar);
            return;
        }
        throw new RejectedException("The model belongs to none of the player's avatars");
    }

    /// <summary>Saves the player's last upload as the image of their current avatar.</summary>
    public void SavePicture(Player player) =>
        Avatars.SavePicture(Avatars.ActiveOf(player.Profile)!.Value.Id, Room.Get<ImageUploadModule>().Take(player, PictureSize));

    /// <summary>Called when the player has got new avatars, perhaps several together.</summary>
    public void Renew(Player player)
    {
        if (Room.Mode != QBGameMode.CharacterEditor || ShowMissing(player) is not { Length: > 0 } added)
            return;
        foreach (var present in Room.Players)
            SendAll(present);
        foreach (var body in added)
            Room.SendPart(Room.Players, body, player.Actor);
    }

    /// <summary>The avatar that a body in this room shows.</summary>
    public SharedRecord<AvatarRecord> Find(Player player, int body) =>
        Room.Mode == QBGameMode.CharacterEditor
            ? Room.Get<AvatarModule>().AvatarOf(player, body)
            : throw new RejectedException("Avatars can't be edited here");

    /// <summary>Notifies everybody of a change in the offer of an avatar.</summary>
    public void TellOffer(AvatarRecord avatar) =>
        Room.Broadcast(new AvatarMetaDataUpdated(bodies[avatar.Id], Describe(avatar).ToByteArray()));

    void Reset(Player sender, ResetAvatar request)
    {
        var avatar = Find(sender, request.Avatar);
        int id = avatar.Value.Id;
        Room.Get<AvatarModule>().Dress(avatar, wears =>
        {
            wears.Clear();
            Avatars.SaveBody(id, Avatars.OriginalOf(id));
        });
        changed.Remove(id);
        var former = Find(request.Avatar);
        var body = Show(avatar.Value);
        Room.SendPart(Room.Players, body, sender.Actor);
        // Last, so that the avatar is always visible.
        Room.Remove(former);
    }

    WorldObjectNode[] ShowMissing(Player player) => [.. Avatars.OwnedBy(player.Profile)
        .Where(avatar => !bodies.ContainsKey(avatar.Value.Id)).Select(avatar => Show(avatar.Value))];

    WorldObjectNode Show(AvatarRecord avatar)
    {
        var body = Room.Get<AvatarModule>().Show(avatar, World.Root, isOwn: true);
        bodies[avatar.Id] = body.Id;
        return body;
    }

    void SendAll(Player player)
    {
        var all = new QbAvatarMetaDataWoMap();
        foreach (var avatar in Avatars.OwnedBy(player.Profile))
            all.Add(bodies[avatar.Value.Id], Describe(avatar.Value));
        player.Send(new AvatarEditInitialized(all.ToByteArray()));
    }

    QbAvatarMetaData Describe(AvatarRecord avatar)
    {
        var offer = Room.Server.Get<AvatarOfferStore>().OfferOf(avatar.Id);
        return new(avatar.Id, offer?.Name ?? "", AvatarOffer.PriceOfPlayers, offer != null, canBeSoldOnMarketPlace: !avatar.IsBought);
    }
}
