/*
 * Tests the items players build with: the standard ones are checked for valid settings and cubes,
 * and a TestServer with simulated players covers placing, buying, saving, selling and deleting.
 * Ask returns an answer with a return code, while Send returns none, so further effects are read
 * from received messages, a client's copy of the world or the server's stores. Find turns a name
 * into an item id, Place puts that item into the world, and Change edits the cubes of a model.
 * Some tests restart the server and join again to see what was stored.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class InventoryTest
{
    [Fact]
    public void StandardItem_AddedToWorld_IsCompleteAndValid()
    {
        var world = new World();
        foreach (var item in StandardItems.All)
        {
            // The package of an item is itself a small world. Add hangs it below the root and
            // returns its top object, from which Tree reaches the other parts.
            var root = world.Add(World.Read(new BytePacker(item.Package)), world.Root);
            Assert.Equal(item.Type, root.WorldObjectType);
            foreach (var part in world.Tree(root))
            {
                Assert.Equal(item.Id, part.ItemId);
                // A value is looked up in the data of the part first, then among its blueprint
                // settings. If it is in neither, Allows gets null and decides whether the setting
                // may be missing.
                Assert.All(part.Kind.Settings.Concat(part.Kind.BlueprintSettings), setting => Assert.True(
                    setting.Allows((part.Data!.GetValueOrDefault(setting.Name)
                        ?? Blueprints.Settings(part.Data)?.GetValueOrDefault(setting.Name))!), $"{item.Name}: {setting}"));
                foreach (var wanted in part.Kind.Parts)
                {
                    var member = world.PartOf(part, wanted.Name);
                    // Parts without a cube space have no model to measure.
                    if (wanted.Cubes is not { } space)
                        continue;
                    var model = world.PrototypeOf(member)!;
                    Assert.True(model.CubeCount >= space.Fewest, $"{item.Name}: only {model.CubeCount} cubes in {wanted.Name}");
                    // A row runs along X, so checking both ends is enough for a box. With a start
                    // at X = 2 and a length of 3, the last cube is at 2 + 3 - 1 = 4.
                    foreach (var row in new CubeRowReader(model.Rows))
                        Assert.True(IsWithin(row.Start, space) && IsWithin(row.Start + new IntVector(row.Length - 1, 0, 0), space),
                            $"{item.Name}: {row}");
                }
            }
        }

        // Both corners belong to the space: from 0 to 3, four cells fit along an axis.
        static bool IsWithin(IntVector cell, CubeSpace space) => cell.X >= space.Min.X && cell.Y >= space.Min.Y && cell.Z >= space.Min.Z
            && cell.X <= space.Max.X && cell.Y <= space.Max.Y && cell.Z <= space.Max.Z;
    }

    [Fact]
    public void Item_NotOwned_CanOnlyBePlacedAfterPurchase()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        // The lever and the objective are in Ann's inventory from the start, but the bazooka is
        // only in the shop.
        int lever = Find(ann, "Lever"), limit = Find(ann, "Game Objective: Death match"), bazooka = ann.Received<ShopListed>()
            .SelectMany(shop => shop.Items).First(item => item.Value.Name == "Bazooka").Key;

        var made = Place(ann, lever, 0);
        Assert.Equal(new(1, 5, 2), made!.Position);
        Assert.Equal((lever, WorldObjectType.UseLever), (made.ItemId, made.WorldObjectType));
        // Bob gets the object by a message of its own, which may come later than Ann's answer.
        bob.Until(() => bob.World.WorldObjects.ContainsKey(made.Id));

        Assert.NotNull(Place(ann, limit, 0));
        Assert.Null(Place(bob, limit, -1));
        Assert.Null(Place(ann, 4711, -1));

        // Previews are free, but they are removed unless the item is bought.
        Assert.Null(Place(ann, bazooka, -1));
        // The same item that was just refused is accepted as a preview. The purchase below has to
        // turn this very object into a lasting one.
        var tried = Place(ann, bazooka, 0, isPreview: true)!;
        var paid = ann.Ask(new PurchaseProduct(QBProductType.Item, new(Item: bazooka)));
        Assert.True(paid.Read<PurchaseAnswer>().Gold < 500);
        // Others in the world are told as well that the preview has been paid for.
        Assert.Equal(bazooka, bob.Await<WorldObjectsPurchased>().Item);
        Assert.Equal((int)QBPurchaseReturnCode.AlreadyPurchased,
            ann.Ask(new PurchaseProduct(QBProductType.Item, new(Item: bazooka))).ReturnCode);
        Assert.NotNull(Place(ann, bazooka, 0));

        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // Three objects: the lever, the former preview and the bazooka placed after the purchase.
        // The refused attempts must not have left any.
        Assert.Equal(3, later.World.WorldObjects.Values.Count(part => part.ItemId == bazooka || part.Id == made.Id));
        Assert.Contains(tried.Id, later.World.WorldObjects.Keys);
        Assert.Equal(bazooka, Find(later, "Bazooka"));
        // Once bought, the item moves from the shop to the inventory and keeps its id.
        Assert.DoesNotContain(later.Received<ShopListed>().SelectMany(shop => shop.Items.Keys), id => id == bazooka);
    }

    /// <summary>Creators can withdraw what they sell while somebody else is just loading the list.</summary>
    [Fact]
    public async Task Shops_CreationsWithdrawnMeanwhile_OpenWithCompleteOffers()
    {
        using var server = new TestServer();
        var maker = server.Server.Profiles.FindOrCreate("Ann").Value;
        var (items, avatars, offers) = (server.Server.Get<ItemStore>(), server.Server.Get<AvatarStore>().OwnedBy(maker),
            server.Server.Get<AvatarOfferStore>());
        using var done = new CancellationTokenSource();
        // Offers and withdraws in a tight loop while the shops are opened below. The token isn't
        // passed to Task.Run, so the task ends normally at the loop condition and not as
        // cancelled.
        var withdrawing = Task.Run(() =>
        {
            while (!done.IsCancellationRequested)
            {
                avatars.ForEach(avatar => offers.Offer(avatar.Value, "Red", [1], []));
                var item = items.Add(id => (new(id, maker.Id, 0, maker.Id, 0, "Cube", "One", IsListed: true, IsDeleted: false), [1]));
                avatars.ForEach(avatar => offers.Withdraw(avatar.Value.Id));
                items.Save(item with { IsListed = false, IsDeleted = true });
            }
        });
        try
        {
            for (int visit = 0; visit < 6; visit++)
            {
                using var shaper = SimulatedClient.Join(server.Server, "Bob", QBGameMode.CharacterEditor);
                Assert.NotEmpty(shaper.Received<AvatarShopListed>());
                using var builder = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
                // Deleting an item empties its package. A list that saw the item as listed but
                // read its data after the deletion would contain an empty entry.
                Assert.All(builder.Received<ShopListed>().SelectMany(shop => shop.Items.Values), item => Assert.NotEmpty(item.Data));
            }
        }
        finally
        {
            // The loop must end before the server it uses is disposed. Awaiting the task also
            // brings up an exception thrown inside it, which would otherwise go unnoticed.
            await done.CancelAsync();
            await withdrawing;
        }
    }

    [Fact]
    public void OwnModel_SavedAsItem_CanBePlacedAndSold()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        int model = ann.Create(BuiltInItem.CubeModel, ann.World.RootIdWo)!.Value;
        var kept = ann.Ask(new AddWorldObjectToInventory(model)).Read<InventoryAnswer>();
        var copy = Place(ann, kept.Item, 0)!;
        Assert.Equal((kept.Item, WorldObjectType.CubeModel), (copy.ItemId, copy.WorldObjectType));
        // Saving a placed copy gives a new item in the next slot, which refers to the first one as
        // its original and keeps its author.
        var second = ann.Ask(new AddWorldObjectToInventory(copy.Id)).Read<InventoryAnswer>();
        Assert.Equal((kept.Item, kept.Author, kept.Slot + 1), (second.OriginalItem, second.Author, second.Slot));
        // Levers can't be saved as own items.
        Assert.Equal(-1, ann.Ask(new AddWorldObjectToInventory(Place(ann, Find(ann, "Lever"), 0)!.Id)).ReturnCode);

        // Swaps the two slots. The next message asks for slot 0, which must be ignored: after the
        // restart, the item is expected in second.Slot.
        ann.Send(new UpdateInventorySlots(new() { { kept.Item, second.Slot }, { second.Item, kept.Slot } }));
        ann.Send(new UpdateInventorySlots(new() { { kept.Item, 0 } }));
        ann.Send(new RemoveItemFromInventory(second.Item));
        // The messages before have no answer to wait for. Waiting for this one makes sure that
        // they have been handled before the store is read.
        ann.Ask(new UpdateGold());
        // The cubes of the deleted item aren't needed anymore.
        var store = server.Server.Get<ItemStore>();
        // Only the deleted item loses its package. The first one, from which it was copied, must
        // keep all its bytes.
        Assert.Equal((0, kept.Data.Length), (store.PackageOf(second.Item)!.Length, store.PackageOf(kept.Item)!.Length));
        // Refused at Ann's initial level. The same request succeeds once her level is 5.
        Assert.Equal(-1, ann.Ask(new AddItemToMarketPlace(kept.Item, "Cube", "One cube")).ReturnCode);
        server.Server.Profiles.Find("Ann")!.Change(profile => profile.Level = 5);
        Assert.Equal(0, ann.Ask(new AddItemToMarketPlace(kept.Item, "Cube", "One cube")).ReturnCode);
        // An unchanged door is still the standard model.
        var door = ann.Ask(new AddWorldObjectToInventory(Place(ann, Find(ann, "Door"), 0)!.Id)).Read<InventoryAnswer>();
        Assert.Equal(AddItemToMarketPlace.IsOthersWork, ann.Ask(new AddItemToMarketPlace(door.Item, "Gate", "Mine")).ReturnCode);
        // The door wasn't accepted for sale, but its data can still be requested. Await is the
        // real check here, as it already selects by type.
        ann.Send(new GetMarketPlaceItem(door.Item));
        Assert.Equal(QueryType.Item, ann.Await<PendingByteDataBatch>(batch => batch.Type == QueryType.Item).Type);

        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        // Being on sale isn't enough: Bob hasn't bought the item.
        Assert.Null(Place(bob, kept.Item, -1));
        // Ann is still the creator of the model, even if another player saves it.
        server.Server.Profiles.Find("Bob")!.Change(profile => profile.Level = 5);
        int other = ann.Create(BuiltInItem.CubeModel, ann.World.RootIdWo)!.Value;
        var taken = bob.Ask(new AddWorldObjectToInventory(other)).Read<InventoryAnswer>();
        Assert.Equal(kept.Author, taken.Author);
        // Bob's level was raised to 5 above, so the refusal can only be about whose work it is.
        Assert.Equal(AddItemToMarketPlace.IsOthersWork, bob.Ask(new AddItemToMarketPlace(taken.Item, "Cube", "Mine now")).ReturnCode);
        // She can still save it herself.
        var own = ann.Ask(new AddWorldObjectToInventory(other));
        Assert.Equal(0, own.ReturnCode);
        Assert.Equal(0, ann.Ask(new AddItemToMarketPlace(own.Read<InventoryAnswer>().Item, "Cube", "Really mine")).ReturnCode);
        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // ToDictionary throws if an id occurs twice, so this also checks that no item is listed
        // more than once.
        var items = later.Received<InventoryListed>().SelectMany(list => list.Items).ToDictionary();
        Assert.Equal(("Cube", second.Slot, true), (items[kept.Item].Name, items[kept.Item].Slot, items[kept.Item].ShopItem != 0));

        // The game gets a new model in a slot that was free.
        store = server.Server.Get<ItemStore>();
        // Written directly to the store, because the message for slot 0 is ignored. At the next
        // join, the item has to move out of the way, to the free slot it had before.
        store.Save(store.Find(kept.Item)! with { Slot = 0 });
        using var again = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        Assert.Equal(second.Slot, again.Received<InventoryListed>().SelectMany(list => list.Items).ToDictionary()[kept.Item].Slot);
        // Deleted items are still listed, marked as deleted and without data.
        Assert.Equal((true, null), (items[second.Item].IsDeleted, items[second.Item].Data));
    }

    [Fact]
    public void PaidMaterial_OnlyInPreview_CannotBeUsedElsewhere()
    {
        const byte Bouncy = 54;
        using var server = new TestServer();
        // Level 5 lets Ann sell the item, as in the test above.
        server.Server.Profiles.FindOrCreate("Ann").Change(profile => profile.Level = 5);
        int item;
        using (var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit, "mine"))
        {
            ann.Ask(new PurchaseProduct(QBProductType.MaterialUnlock, new(Material: Bouncy)));
            int model = ann.Create(BuiltInItem.CubeModel, ann.World.RootIdWo)!.Value;
            // This cell holds the paid cube, and Shape below deletes and adds at the same
            // position.
            Change(ann, model, [new(CubeAction.Added, new(1, 0, 0), new CubeCell(Bouncy))]);
            item = ann.Ask(new AddWorldObjectToInventory(model)).Read<InventoryAnswer>().Item;
            Assert.Equal(0, ann.Ask(new AddItemToMarketPlace(item, "Thing", "Mine")).ReturnCode);
        }
        using var eve = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
        using var bob = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        int tried = Place(eve, item, 0, isPreview: true)!.Id, own = eve.Create(BuiltInItem.CubeModel, eve.World.RootIdWo)!.Value;
        // Eve can push a cube in and pull it out again. For other models, she would have to buy the material.
        Assert.Equal([true, true, false], [Shape(tried, CubeAction.Deleted), Shape(tried, CubeAction.Added), Shape(own, CubeAction.Added)]);
        eve.Ask(new PurchaseProduct(QBProductType.Item, new(Item: item)));
        // Buying the item also unlocks its material for Eve's other models, so the change refused
        // before is now accepted.
        Assert.True(Shape(own, CubeAction.Added));

        // Tells whether the server accepted a change, seen from Bob: an accepted one reaches him
        // as PrototypeUpdated, a refused one doesn't. Both clients have to settle before counting,
        // or a late message would look like a refusal.
        bool Shape(int model, CubeAction action)
        {
            int before = bob.Received<PrototypeUpdated>().Count();
            Change(eve, model, [action == CubeAction.Added ? new(action, new(1, 0, 0), new CubeCell(Bouncy)) : new(action, new(1, 0, 0))]);
            bob.Settle();
            return bob.Received<PrototypeUpdated>().Count() > before;
        }
    }

    /// <summary>
    /// Takes the id of a placed object, but the update is addressed to the prototype named in its
    /// data. The object must already be in the builder's copy of the world. The deltas are sent as
    /// one run of bytes.
    /// </summary>
    static void Change(SimulatedClient builder, int model, CubeDelta[] deltas)
    {
        builder.Send(new UpdatePrototype((int)builder.World.WorldObjects[model].Data!["protoTypeID"]!,
            [.. deltas.SelectMany(delta => delta.ToBytes())]));
        builder.Settle();
    }

    /// <summary>
    /// Searches all lists received so far and returns the first exact match. Throws if there is
    /// none, so a missing item fails the test.
    /// </summary>
    static int Find(SimulatedClient client, string name) =>
        client.Received<InventoryListed>().SelectMany(list => list.Items).First(item => item.Value.Name == name).Key;

    /// <summary>
    /// Checks the return code and returns the new object from the client's own world, or null if no
    /// data for one arrived. All objects are placed at the same point, (1, 5, 2).
    /// </summary>
    static QBWorldObject? Place(SimulatedClient client, int item, int returnCode, bool isPreview = false)
    {
        // Counted before the request, so that Skip leaves only batches that came with it or later.
        // The filter by actor then ignores what other players place meanwhile.
        int before = client.Received<PendingByteDataBatch>().Count();
        var answer = client.Ask(new AddItemToWorld(item, client.World.RootIdWo, Owner: 0, StaysOnLeave: true, new Vector3(1, 5, 2),
            Quaternion.Identity, isPreview));
        Assert.Equal(returnCode, answer.ReturnCode);
        var made = client.Received<PendingByteDataBatch>().Skip(before).FirstOrDefault(part => part.Instigator == client.Actor);
        return made == null ? null : client.World.WorldObjects[PavuroDataPackage.Read(new BytePacker(made.Data), true).RootIdWo];
    }
}
