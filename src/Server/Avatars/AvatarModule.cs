using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The avatars that players own. Players appear as one of them in every world, with its accessories.</summary>
sealed class AvatarModule(Room room) : RoomModule(room)
{
    /// <summary>The bodies in this room that show a player's avatar, and the id of that avatar.</summary>
    readonly Dictionary<int, int> shown = [];

    AvatarStore Avatars => Room.Server.Get<AvatarStore>();

    public override void OnRemoving(WorldObjectNode worldObject) => shown.Remove(worldObject.Id);

    /// <summary>Creates the body of the player's avatar.</summary>
    public WorldObjectNode CreateBody(Player player, WorldObjectNode parent)
    {
        if (Avatars.ActiveOf(player.Profile) is { Value: var avatar })
            return Show(avatar, parent, isOwn: Room.Mode == QBGameMode.CharacterEditor);
        return BodyModels.Create(World, parent.Id, StartingBodies.Packages[StartingBodies.NumberFor(player.Actor)]);
    }

    /// <summary>The avatar that a body shows, if it is the player's own.</summary>
    /// <exception cref="RejectedException">It doesn't.</exception>
    public SharedRecord<AvatarRecord> AvatarOf(Player player, int body) =>
        shown.TryGetValue(body, out int id) && Avatars.OwnedBy(player.Profile).Find(avatar => avatar.Value.Id == id) is { } own
            ? own
            : throw new RejectedException($"{body} shows none of the player's avatars");

    /// <summary>
    /// Changes an avatar's accessories permanently, wherever it is shown. In this room, the change is visible immediately.
    /// </summary>
    public void Dress(SharedRecord<AvatarRecord> avatar, Action<List<WornAccessory>> change)
    {
        avatar.Change(record => change(record.Wears));
        ShowWorn(avatar.Value);
        Room.Server.Players.PostTo(avatar.Value.Owner, player =>
        {
            if (player.Room != Room)
                player.Room.Get<AvatarModule>().ShowWorn(avatar.Value);
        });
    }

    /// <summary>Adds an avatar's body to a group.</summary>
    /// <inheritdoc cref="BodyModels.Create"/>
    public WorldObjectNode Show(AvatarRecord avatar, WorldObjectNode group, bool isOwn = false)
    {
        var body = BodyModels.Create(World, group.Id, Avatars.BodyOf(avatar.Id), isOwn);
        CommonUtils.PartialUpdateHashtable(body.Data!, WornAccessory.ChangeOf(WornAccessory.ToData(avatar.Wears)));
        shown.Add(body.Id, avatar.Id);
        return body;
    }

    /// <summary>Updates the accessories of all bodies in this room that show the avatar.</summary>
    public void ShowWorn(AvatarRecord avatar)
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
                Room.Broadcast(new WorldObjectDataRemoved(id, removal));
            }
            if (now.Count > 0)
            {
                var change = WornAccessory.ChangeOf(now);
                CommonUtils.PartialUpdateHashtable(data, change);
                Room.Broadcast(new WorldObjectDataChanged(id, change));
            }
            World.SetData(body, data);
        }
    }
}
