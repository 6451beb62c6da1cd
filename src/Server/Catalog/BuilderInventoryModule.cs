/*
 * Keeps what a builder can place: free standard items, bought items and models saved from the
 * world. Register connects the operations and the sale of items to this room, and SendLists gives
 * a joiner in an edit world first the inventory and then the shop. Keep turns a world object into
 * a stored item, Offer lists one for sale, and OfferItem sells it to others. Items live in the
 * server's ItemStore and purchases in its PurchaseStore, so a change made here is also sent
 * through Elsewhere to the same player's other edit worlds.
 */
using Pavuro.Model;
using Pavuro.Network;
using static Pavuro.Model.InventoryCategoryType;

namespace Pavuro.Server;

/// <summary>The inventory and the shop of builders, including the models that they have saved themselves.</summary>
sealed class BuilderInventoryModule(Room room) : RoomModule(room)
{
    /// <summary>The level from which players can sell their creations.</summary>
    internal const int MarketPlaceLevel = 5;

    /// <summary>
    /// MaxOwnItems counts only items that aren't deleted, while MaxOwnBytes also counts packages
    /// that deleted items still hold. LastSlot is itself a valid slot.
    /// </summary>
    const int MaxOwnItems = 1000, MaxOwnBytes = 20_000_000, LastSlot = 10_000, MaxModelBytes = 1_000_000, MaxCubes = 100_000,
        MaxNameLength = 100, MaxDescriptionLength = 2000, MaxOffered = 100, MaxOfferedBytes = 5_000_000;

    // How often players can save items, which are stored permanently, and request or offer them.
    static readonly RateLimit keeping = new(0.5, 20), asking = new(1, 10);

    const int InvitationSeconds = 8;

    /// <summary>Maximum bytes of packages in one message.</summary>
    const int BatchSize = 200_000;

    ItemStore Items => Room.Server.Get<ItemStore>();

    public override void Register(OperationTable operations)
    {
        Room.Get<PurchaseModule>().Sell(QBProductType.Item, OfferItem);
        operations.Answer<AddWorldObjectToInventory, InventoryAnswer>(Permission.Build,
            (sender, request) => Keep(sender, request.Object), keeping);
        operations.Answer<AddWorldObjectToInventoryDev, InventoryAnswer>(Permission.Administrate,
            (sender, request) => Keep(sender, request.Object));
        operations.On<RemoveItemFromInventory>(Permission.Build, (sender, request) =>
        {
            // The row stays and is only marked, because copies or buyers may still need its
            // package. ItemStore.Save empties the package once neither is the case.
            Items.Save(FindOwnItem(sender, request.Item) with { IsDeleted = true, IsListed = false });
            Elsewhere(sender, player => player.Send(new ItemRemovedFromInventory(request.Item)));
        });
        operations.On<UpdateInventorySlots>(Permission.Build, MoveToSlots);
        // PackageOf gives null for an original whose package has been emptied, so that request is
        // rejected instead of sending an empty model.
        operations.On<GetMarketPlaceItem>(Permission.Build, (sender, request) =>
            Room.SendQuery([sender], QueryType.Item, sender.Actor,
                PackageOf(FindOwnItem(sender, request.Item).Original) ?? throw new RejectedException("The item has no original")), asking);
        operations.Answer<AddItemToMarketPlace, MarketPlaceAnswer>(Permission.Build, Offer, asking);
        operations.Answer<RemoveItemFromMarketPlace>(Permission.Build,
            (sender, request) => Items.Save(FindOwnItem(sender, request.Item) with { IsListed = false }));
    }

    public override void AddToAnswer(Player joiner, JoinAnswer answer) => answer.MarketPlaceLevel = MarketPlaceLevel;

    public override void SendLists(Player joiner)
    {
        joiner.Send(new BuiltInItemsListed(new()
        {
            [(int)BuiltInItem.CubeModel] =
                new((int)CubeModels, (int)WorldObjectType.CubeModel, CommonValues.UnnamedModel, IsResellable: true),
            [(int)BuiltInItem.Group] = new((int)CubeModels, (int)WorldObjectType.Group, "Group", IsResellable: false),
        }));
        // Only edit worlds get the inventory and the shop; the built-in items above go to joiners
        // in every mode.
        if (Room.Mode != QBGameMode.Edit)
            return;
        // Read once and used twice: these items are added to the inventory and left out of the
        // shop.
        var bought = BoughtBy(joiner);
        // Must run before InventoryOf reads the slots, or the client would get own items in slots
        // that free models now occupy.
        MakeRoom(joiner);
        SendInBatches(InventoryOf(joiner, bought), item => item.Data?.Length ?? 0, (items, _) => joiner.Send(new InventoryListed(items)));
        // Both halves of the shop share these counters. If three standard items use PremiumModels
        // slots 0 to 2, the first player-made item gets slot 3. The query numbers items while it
        // is enumerated, so it must be enumerated just once and in order.
        var slots = new Dictionary<InventoryCategoryType, int>();
        SendInBatches(StandardItems.All.Where(item => !item.IsFree && !bought.Contains(item.Id))
            .Select(item => (item.Id, new ShopRecord((int)item.Category, (int)item.Type,
            item.Name, item.Description, item.Package, item.IsResellable, item.Price, NextSlot(slots, item.Category))))
            .Concat(Items.OfferedTo(joiner.Profile, MaxOffered, MaxOfferedBytes).Where(made => !bought.Contains(made.Item.Id))
                .Select(made => (made.Item.Id, new ShopRecord((int)PremiumModels, (int)WorldObjectType.CubeModel, made.Item.Name,
                    made.Item.Description, made.Package, IsResellable: false, ItemStore.PriceOfPlayers, NextSlot(slots, PremiumModels),
                    Room.Server.Profiles.Find(made.Item.Owner)?.Value.Name)))),
            item => item.Data.Length,
            (items, moreFollow) => joiner.Send(new ShopListed(items, moreFollow)));
    }

    /// <summary>The package that an item adds to the world when this player places it. Previews are free.</summary>
    public byte[] FindPlaceable(Player player, int id, bool isPreview)
    {
        var standard = StandardItems.Find(id);
        var made = standard == null ? Items.Find(id) : null;
        bool isHis = standard?.IsFree == true || made is { IsDeleted: false } && made.Owner == player.Profile.Id;
        bool isOffered = standard != null || made?.IsListed == true;
        // Owned items pass first. Offered ones pass for a preview or with the membership benefit,
        // and the purchases are read only if neither applies. A bought item therefore stays
        // placeable after its creator has delisted or deleted it.
        if (!isHis && !(isOffered && (isPreview || Membership.Grants(player, SubscriptionBenefit.FreeBuildingSceneObjects)))
            && !BoughtBy(player).Contains(id))
            throw new RejectedException($"The player hasn't bought item {id}");
        return standard?.Package ?? Items.PackageOf(id)!;
    }

    /// <summary>
    /// Counts up for each category and returns the stored value: a missing category starts at -1,
    /// so its first item gets slot 0 and the next one slot 1.
    /// </summary>
    static int NextSlot(Dictionary<InventoryCategoryType, int> slots, InventoryCategoryType category) =>
        slots[category] = slots.GetValueOrDefault(category, -1) + 1;

    /// <summary>
    /// The free items, then the bought ones in order of purchase, and the player's own creations in the slots that they have chosen.
    /// </summary>
    IEnumerable<(int Id, InventoryRecord Record)> InventoryOf(Player player, IEnumerable<int> bought)
    {
        var slots = new Dictionary<InventoryCategoryType, int>();
        // Free items come first so that the free cube models take slots 0 to FirstOwnSlot - 1,
        // which own creations must keep clear of. A bought id that neither catalog knows is
        // skipped.
        foreach (int id in StandardItems.All.Where(item => item.IsFree).Select(item => item.Id).Concat(bought))
            if (StandardItems.Find(id) is { } item)
                yield return (id, new((int)item.Category, (int)item.Type, item.Name, item.Description, item.IsResellable, item.Price,
                    ShopItem: 0, Author: 0, OriginalItem: 0,
                    IsDeleted: false, item.Package, IsDefault: item.IsFree, NextSlot(slots, item.Category)));
            else if (Items.Find(id) is { } made)
                yield return (id, new((int)PremiumModels, (int)WorldObjectType.CubeModel, made.Name, made.Description, IsResellable: false,
                    ItemStore.PriceOfPlayers, ShopItem: 0, made.Owner, OriginalItem: 0,
                    IsDeleted: false, Items.PackageOf(id), IsDefault: false, NextSlot(slots, PremiumModels)));
        // Deleted items are listed too, but without package and slot, so that the client can still
        // describe copies of them.
        foreach (var own in Items.OwnedBy(player.Profile))
            yield return (own.Id, Describe(own, own.IsDeleted ? null : Items.PackageOf(own.Id)));
    }

    /// <summary>
    /// The shop id is the item's own id while it is listed and 0 otherwise. Owners see their work
    /// under CubeModels, whereas buyers get it under PremiumModels.
    /// </summary>
    static InventoryRecord Describe(PlayerItem own, byte[]? package) => new((int)CubeModels, (int)WorldObjectType.CubeModel, own.Name,
        own.Description, IsResellable: true, ItemStore.PriceOfPlayers, own.IsListed ? own.Id : 0, own.Author, own.Original, own.IsDeleted,
        package, IsDefault: false, own.IsDeleted ? null : own.Slot);

    /// <summary>Runs an action in the other worlds where the player builds, because all of them have the same inventory.</summary>
    void Elsewhere(Player owner, Action<Player> action) => Room.Server.Players.PostTo(owner.Profile.Id, player =>
    {
        // The same profile can be present as several players. The one who caused the change is
        // skipped, and the action must work with the player it receives, whose room is another
        // one.
        if (player != owner && player.Room.Mode == QBGameMode.Edit)
            action(player);
    });

    /// <summary>Adds an item that the player has received in another world, and shows a notification about it.</summary>
    void BringElsewhere(Player owner, int id) => Elsewhere(owner, player => player.Room.Get<BuilderInventoryModule>().Bring(player, id));

    void Bring(Player player, int id)
    {
        // The player may have deleted it since.
        if (InventoryOf(player, BoughtBy(player)).FirstOrDefault(item => item.Id == id).Record is not { IsDeleted: false } item)
            return;
        player.Send(new InventoryListed(new() { { id, item } }));
        // Only deleted items lack a slot, and those have returned above, so the 0 is just a
        // fallback.
        player.Send(new NotificationPosted(NotificationType.OpenInventory,
            ParameterTable.From(new InventoryNotice(InvitationSeconds, item.Category, item.Slot ?? 0))));
    }

    /// <summary>
    /// Splits a long list into messages without ever splitting a record. The flag passed to send
    /// tells whether more batches follow.
    /// </summary>
    static void SendInBatches<T>(IEnumerable<(int Id, T Record)> items, Func<T, int> sizeOf, Action<OrderedDictionary<int, T>, bool> send)
    {
        var batch = new OrderedDictionary<int, T>();
        int size = 0;
        foreach (var (id, record) in items)
        {
            // Checked before adding, so the last record may carry a batch past the limit: records
            // of 150,000 and 100,000 bytes travel together, and a third one starts a new batch.
            if (size > BatchSize)
            {
                send(batch, true);
                (batch, size) = ([], 0);
            }
            batch.Add(id, record);
            size += sizeOf(record);
        }
        // Runs even when there are no items, so the receiver always gets a final batch, which may
        // be empty.
        send(batch, false);
    }

    /// <summary>
    /// Checks whether the buyer can get the item, then returns its price with the steps that
    /// complete the sale.
    /// </summary>
    Offer OfferItem(Player buyer, Product request)
    {
        int id = request.Item ?? 0;
        var standard = StandardItems.Find(id);
        if (standard?.IsFree == true || BoughtBy(buyer).Contains(id))
            throw new PurchaseRejectedException(QBPurchaseReturnCode.AlreadyPurchased);
        // A player's item is for sale only while it is listed, and never to its own creator.
        var made = standard == null && Items.Find(id) is { IsListed: true } offered && offered.Owner != buyer.Profile.Id ? offered : null;
        if (standard == null && made == null)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        return new(id.ToString(), standard?.Price ?? ItemStore.PriceOfPlayers, () =>
        {
            // Without this mark, ItemStore could empty the package when the creator deletes the
            // item. Standard items have no row to mark.
            if (made != null)
                Items.MarkSold(id);
            return null;
        }, () =>
        {
            KeepTried(buyer, id);
            BringElsewhere(buyer, id);
        }, made == null ? null : new([made.Owner]));
    }

    /// <summary>Previews of the item become permanent objects.</summary>
    void KeepTried(Player buyer, int id)
    {
        // Collected before any part is changed, so the loop doesn't run over a live query and the
        // count is still known for the broadcast.
        var tried = World.Objects.Where(part => part.PreviewOwnerProfileId == buyer.Profile.Id && part.ItemId == id).ToArray();
        foreach (var part in tried)
            World.MakeBought(part);
        if (tried.Length > 0)
            Room.Broadcast(new WorldObjectsPurchased(buyer.Profile.Id, id));
    }

    /// <summary>
    /// Saves a cube model of the world as a new item of the sender and returns the data that the
    /// client needs to show it.
    /// </summary>
    InventoryAnswer Keep(Player sender, int id)
    {
        var worldObject = FindFree(sender, id);
        var source = Items.Find(worldObject.ItemId);
        var standard = StandardItems.Find(worldObject.ItemId);
        // A model built from scratch carries the built-in id, whoever built it. Otherwise, the
        // object must come from an item that the sender owns.
        bool isOwnWork = worldObject.ItemId == (int)BuiltInItem.CubeModel || source?.Owner == sender.Profile.Id;
        if (sender.Profile.IsGuest || worldObject.WorldObjectType != WorldObjectType.CubeModel || World.IsTemporary(worldObject)
            || !isOwnWork && standard?.IsResellable != true)
            throw new RejectedException($"{worldObject} can't be saved as an item");
        // An object without a prototype fails this pattern as well and is rejected with the same
        // message.
        if (World.PrototypeOf(worldObject) is not { Rows.Length: <= MaxModelBytes, CubeCount: <= MaxCubes } model)
            throw new RejectedException("The model is too large");
        // Players can also save what a friend has built in the same world, but can't sell it.
        int maker = model.Author > 0 ? model.Author : sender.Profile.Id;
        // Filled inside the callback, because the package contains the item's id, and used again
        // for the answer below.
        byte[] package = [];
        // The callback runs before the row is inserted, so an exception in it leaves nothing
        // stored.
        var item = Items.Add(number =>
        {
            var own = Items.OwnedBy(sender.Profile).FindAll(item => !item.IsDeleted);
            package = World.WriteItem(worldObject, number);
            // With 19,900,000 bytes in store, a package of 150,000 bytes is refused.
            if (own.Count >= MaxOwnItems || Items.SizeOf(sender.Profile) + package.Length > MaxOwnBytes)
                throw new RejectedException("The player has too many items", AddWorldObjectToInventory.IsFull);
            int slot = FreeSlot(own);
            // Points to the start of a chain instead of its last link: saving a copy of item
            // 10,007, which was made from 10,003, records 10,003. If the source has no original,
            // its own id is recorded, and a model built from scratch gets 0.
            int original = standard?.Id ?? (source?.Original is > 0 and int first ? first : source?.Id ?? 0);
            // The author is inherited from the source, so saving somebody's model again doesn't
            // make the sender its author. Models from standard items get author 0.
            return (new(number, sender.Profile.Id, slot, source?.Author ?? (isOwnWork ? maker : 0), original,
                source?.Name ?? standard?.Name ?? CommonValues.UnnamedModel,
                source?.Description ?? standard?.Description ?? "", IsListed: false, IsDeleted: false), package);
        });
        // A friend's model stays as it is. Otherwise, the friend couldn't save it anymore.
        if (maker == sender.Profile.Id || worldObject.ItemId != (int)BuiltInItem.CubeModel)
        {
            // From now on the object counts as a copy of the new item, so saving it again finds
            // that item as its source.
            worldObject.ItemId = item.Id;
            World.Touch(worldObject);
        }
        BringElsewhere(sender, item.Id);
        return new(id, item.Id, (int)CubeModels, (int)WorldObjectType.CubeModel, item.Name, package, item.Slot, IsResellable: true,
            item.Author, item.Original, ItemStore.PriceOfPlayers);
    }

    /// <summary>
    /// Finds the lowest free slot: with FirstOwnSlot at 3 and slots 3, 4 and 6 in use, it returns
    /// 5. Callers pass only items that aren't deleted, so slots of deleted ones are used again.
    /// </summary>
    static int FreeSlot(List<PlayerItem> own)
    {
        int slot = FirstOwnSlot;
        while (own.Exists(item => item.Slot == slot))
            slot++;
        return slot;
    }

    /// <summary>
    /// Moves the player's first creations if the game has got more models of its own since then, which use the same slots.
    /// </summary>
    void MakeRoom(Player player)
    {
        var own = Items.OwnedBy(player.Profile).FindAll(item => !item.IsDeleted);
        // Each move is also written back to the list, so the next search sees it. If FirstOwnSlot
        // rises from 3 to 5 and items use 3, 4 and 5, the first moves to 6 and the second to 7.
        for (int i = 0; i < own.Count; i++)
            if (own[i].Slot < FirstOwnSlot)
                Items.Save(own[i] = own[i] with { Slot = FreeSlot(own) });
    }

    void MoveToSlots(Player sender, UpdateInventorySlots request)
    {
        var own = Items.OwnedBy(sender.Profile).FindAll(item => !item.IsDeleted);
        // The whole inventory is checked as it would look afterwards, so two items can swap slots
        // in one request, which moving them one by one would forbid.
        var moved = own.ConvertAll(item => request.Slots.TryGetValue(item.Id, out int slot) ? item with { Slot = slot } : item);
        // Refuses ids that aren't the player's, slots outside FirstOwnSlot to LastSlot, and two
        // items in one slot. Nothing has been saved by then, so a request succeeds or fails as a
        // whole.
        if (request.Slots.Keys.Any(id => !own.Exists(item => item.Id == id))
            || moved.Exists(item => item.Slot < FirstOwnSlot || item.Slot > LastSlot)
            || moved.DistinctBy(item => item.Slot).Count() < moved.Count)
            throw new RejectedException("These slots aren't free");
        moved.RemoveAll(item => !request.Slots.ContainsKey(item.Id));
        Items.Save([.. moved]);
        // Otherwise, items would cover each other there. Those clients already have the content.
        var list = new InventoryListed(new(moved.Select(item => KeyValuePair.Create(item.Id, Describe(item, package: [])))));
        Elsewhere(sender, player => player.Send(list));
    }

    MarketPlaceAnswer Offer(Player sender, AddItemToMarketPlace request)
    {
        var item = FindOwnItem(sender, request.Item);
        // Cleaned and trimmed before the checks, so a name of only spaces counts as empty.
        string name = ChatText.Clean(request.Name).Trim();
        string description = ChatText.Clean(request.Description.ReplaceLineEndings(" "), MaxDescriptionLength).Trim();
        if (sender.Profile.Level < MarketPlaceLevel || name.Length is 0 or > MaxNameLength || description.Length == 0)
            throw new RejectedException("The name, the description or the player's level doesn't allow a sale");
        // Work based on somebody else's model, including standard ones with author 0, must differ
        // enough from its original. If the original's package is gone, there is nothing to compare
        // with and the sale is refused.
        if (item.Author != sender.Profile.Id && (PackageOf(item.Original) is not { } original
            || ModelIn(original).LikenessTo(ModelIn(Items.PackageOf(item.Id)!)) >= CommonValues.CompareThreshold))
            throw new RejectedException("The model is too similar to another player's", AddItemToMarketPlace.IsOthersWork);
        Items.Save(item with { Name = name, Description = description, IsListed = true });
        return new(item.Id, item.Id);
    }

    /// <summary>
    /// Expects a package with at least one prototype; First throws on any other.
    /// </summary>
    static Prototype ModelIn(byte[] package) => World.Read(new BytePacker(package)).Prototypes.Values.First();

    /// <summary>
    /// Free cube models fill the slots from 0, so with three of them the player's own start at 3.
    /// The value grows when free models are added, which MakeRoom makes up for.
    /// </summary>
    static int FirstOwnSlot => StandardItems.All.Count(item => item.IsFree && item.Category == CubeModels);

    /// <summary>
    /// ItemStore leaves an empty package in deleted items, which counts as none here.
    /// </summary>
    byte[]? PackageOf(int item) => StandardItems.Find(item)?.Package ?? (Items.PackageOf(item) is { Length: > 0 } package ? package : null);

    /// <summary>
    /// Unknown, deleted and other players' items are rejected alike.
    /// </summary>
    PlayerItem FindOwnItem(Player player, int id) =>
        Items.Find(id) is { IsDeleted: false } item && item.Owner == player.Profile.Id ? item
            : throw new RejectedException($"No item {id}");

    /// <summary>
    /// The purchases hold the ids as text, in the form that OfferItem passes to Offer, so that must
    /// remain a plain number.
    /// </summary>
    HashSet<int> BoughtBy(Player player) =>
        [.. Room.Server.Get<PurchaseStore>().OwnedBy(player.Profile, QBProductType.Item).Select(int.Parse)];
}
