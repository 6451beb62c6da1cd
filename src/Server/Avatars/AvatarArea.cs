using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The avatars that players own: as one of them each appears in every world, with what it wears.</summary>
sealed class AvatarArea(Room room) : Area(room)
{
    /// <summary>The bodies here that show somebody's avatar, and which.</summary>
    readonly Dictionary<int, int> shown = [];

    AvatarStore Avatars => Room.Server.Get<AvatarStore>();

    public override void OnRemoving(WorldObjectNode worldObject) => shown.Remove(worldObject.Id);

    /// <summary>Gives a figure the body of the player's avatar.</summary>
    public WorldObjectNode CreateBody(Player player, WorldObjectNode figure)
    {
        if (Avatars.ActiveOf(player.Profile) is { Value: var avatar })
            return Show(avatar, figure, isOwn: Room.Mode == QBGameMode.CharacterEditor);
        return BodyModels.Create(World, figure.Id, StartingBodies.Packages[StartingBodies.NumberFor(player.Actor)]);
    }

    /// <summary>The avatar that a body shows, if it is the player's own.</summary>
    /// <exception cref="Refusal">It isn't.</exception>
    public SharedRecord<AvatarRecord> AvatarOf(Player player, int body) =>
        shown.TryGetValue(body, out int id) && Avatars.OwnedBy(player.Profile).Find(avatar => avatar.Value.Id == id) is { } own
            ? own
            : throw new Refusal($"{body} shows none of his avatars");

    /// <summary>Changes what an avatar wears, for good and wherever it is seen. Here it is seen at once.</summary>
    public void Dress(SharedRecord<AvatarRecord> avatar, Action<List<WornAccessory>> change)
    {
        avatar.Change(record => change(record.Wears));
        ShowWorn(avatar.Value);
        Room.Server.Players.Reach(avatar.Value.Owner, player =>
        {
            if (player.Room != Room)
                player.Room.Get<AvatarArea>().ShowWorn(avatar.Value);
        });
    }

    /// <summary>Puts an avatar into a group.</summary>
    /// <inheritdoc cref="BodyModels.Create"/>
    public WorldObjectNode Show(AvatarRecord avatar, WorldObjectNode group, bool isOwn = false)
    {
        var body = BodyModels.Create(World, group.Id, Avatars.BodyOf(avatar.Id), isOwn);
        CommonUtils.PartialUpdateHashtable(body.Data!, WornAccessory.ChangeOf(WornAccessory.ToData(avatar.Wears)));
        shown.Add(body.Id, avatar.Id);
        return body;
    }

    /// <summary>All bodies that show the avatar put on what it wears now.</summary>
    void ShowWorn(AvatarRecord avatar)
    {
        foreach (int id in shown.Where(entry => entry.Value == avatar.Id).Select(entry => entry.Key).ToArray())
        {
            var body = Find(id);
            var data = HashtableFunctions.DeepCopyHashTable(body.Data!);
            var (before, now) = (WornAccessory.DataIn(data)!, WornAccessory.ToData(avatar.Wears));
            var bare = new DataDictionary();
            foreach (string slot in before.Keys.Where(slot => !now.ContainsKey(slot)))
                bare.Add(slot, "");
            if (bare.Count > 0)
            {
                var removal = WornAccessory.ChangeOf(bare);
                CommonUtils.PartialRemoveFromHashtable(data, removal);
                Room.ToAll(new WorldObjectDataRemoved(id, removal));
            }
            if (now.Count > 0)
            {
                var change = WornAccessory.ChangeOf(now);
                CommonUtils.PartialUpdateHashtable(data, change);
                Room.ToAll(new WorldObjectDataChanged(id, change));
            }
            World.SetData(body, data);
        }
    }
}
