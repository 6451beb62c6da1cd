/*
 * Plays through the inventory, the shop and the pages for selling models as a builder, with
 * simulated input or direct calls to the UI, against a server that runs in the test. Tests join in
 * edit mode and wait for the UI stack, often through JoinWithModel, which also creates the model
 * that they keep in the inventory. Results come from three places: the repository of items, the
 * names on the UI stack and the components below the edit mode screen. Since requests and UI
 * updates need time, steps are separated by waiting for a condition or running some frames. Input
 * is static and is reset after each test.
 */
using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Goals;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Inventory;

public sealed class InventoryWindowTest : IDisposable
{
    readonly RunningGame run = new();

    /// <summary>
    /// Looked up on each use, because a test may join again and then needs the screen of the new
    /// game. The cast fails outside edit mode.
    /// </summary>
    static Component Screens => (Component)QBGameControllerBase.EditModeUI!;

    static PlayerInventoryRepository Repository => QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;

    static OpenInventoryNotification? Invitation => Screens.Object.GetBelow<OpenInventoryNotification>();

    /// <summary>
    /// Fed keys and the pointer position are static and would otherwise carry over into the next
    /// test.
    /// </summary>
    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void Inventory_ItemsDraggedOrClicked_AreRearrangedOrPlaced()
    {
        JoinWithModel();
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        for (int i = 0; i < 2; i++)
            QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(FindModel()!.Id);
        // Both items come from the same model, so adding doesn't remove it from the world or merge
        // equal items.
        run.Until(() => OwnSlots().Length == 2);
        // It was opened before the items were added, so adding one has closed it.
        Assert.DoesNotContain("Inventory", Screens.Get<UIStack>()!.Names);

        // Escape hides the bubble, and so does opening the inventory.
        var pointer = Screens.Object.GetBelow<InventoryPointerController>()!;
        Assert.True(pointer.Bubble.ActiveSelf);
        Input.FeedKey(Key.Escape, true);
        run.Frames(1);
        // Releasing the key ends the press, so that Escape isn't still held down during the
        // following steps.
        Input.FeedKey(Key.Escape, false);
        run.Frames(1);
        Assert.False(pointer.Bubble.ActiveSelf);
        pointer.Bubble.SetActive(true);
        pointer.Get<Button>()!.Click();
        Assert.False(pointer.Bubble.ActiveSelf);
        // Closed at an empty page, it opens at one with items.
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        // Turns to a page without items, which the next check confirms. Otherwise reopening at a
        // page with items would prove nothing.
        Screens.Object.GetBelow<InventoryController>()!.PageTurned(1);
        run.Frames(1);
        Assert.DoesNotContain(Screens.Object.GetAllBelow<InventorySlot>(), slot => slot.Item.OrNull() is not null);
        Screens.Get<IPlayerInventory>()!.Close();
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        // Building the models takes several frames, but all names are readable immediately.
        var items = Screens.Object.GetAllBelow<PlayerInventoryPreviewItem>();
        Assert.NotEmpty(items);
        Assert.All(items, static item => Assert.True(item.Name.Rect.Height > 30));
        // Gives the models time to be built before items are dragged.
        run.Frames(30);
        int[] slots = OwnSlots();
        // The order is by item ID, not by slot: the first item is in slot 5 and the second in slot
        // 6.
        Assert.Equal([5, 6], slots);
        Drag(5, 9);
        // Slot 9 was empty, so just the first item has moved.
        Assert.Equal([9, 6], OwnSlots());
        // Slot 6 is occupied by the second item, so the two trade places: [9, 6] becomes [6, 9].
        Drag(9, 6);
        Assert.Equal([6, 9], OwnSlots());
        // Default items can't be moved.
        Drag(6, 0);
        Assert.Equal([6, 9], OwnSlots());
        // The default item has kept its slot, and the own item that was dropped on it is still in
        // slot 6.
        Assert.Equal(0, Slot(0).Item!.Get<PlayerInventoryPreviewItem>()!.Item!.SlotPosition);
        Assert.NotNull(Slot(6).Item.OrNull());

        // Placed by dropping an item on the world, and by clicking one.
        foreach (var place in (Action[])[() => Drag(PlaceOf(6), new(10, 10)), () => Click(PlaceOf(0), Key.MouseLeft)])
        {
            // Placing an item closes the inventory, so it is opened again for the second way. The
            // lambdas look up slot positions when they run, which is after this.
            Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
            run.Frames(2);
            // New objects get higher IDs, so a rising maximum shows that something was placed.
            int last = QBGameControllerBase.WOCM.WorldObjects.Keys.Max();
            place();
            run.Until(() => QBGameControllerBase.WOCM.WorldObjects.Keys.Max() > last);
            Assert.DoesNotContain("Inventory", Screens.Get<UIStack>()!.Names);
        }
        Assert.Empty(run.TakeErrors());

        // The order is still the same after rejoining.
        run.Join("One", QBGameMode.Edit);
        // Placing the items has not used them up, either.
        Assert.Equal([6, 9], OwnSlots());

        // Details of an item.
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        run.Frames(2);
        var own = Repository.GetItemsInCategory(InventoryCategoryType.CubeModels).First(item => !item.IsDefaultInvItem);
        // Default items have no details page, so nothing opens.
        Slot(0).Item!.Get<PlayerInventoryPreviewItem>()!.AdditionalItemSettingsPressed();
        Assert.Null(Screens.Object.GetBelow<InventoryItemCubeModelHandler>());
        Slot(own.SlotPosition).Item!.Get<PlayerInventoryPreviewItem>()!.AdditionalItemSettingsPressed();
        var details = Screens.Object.GetBelow<InventoryItemCubeModelHandler>()!;
        details.OnSellClicked();
        run.Frames(1);
        var selling = Screens.Object.GetBelow<InventoryItemPreviewSell>()!;
        Assert.Equal(own.Name, selling.Name.Value);
        // The name is filled in already. With a description too, the level is the remaining
        // obstacle.
        selling.Description.Value = "Long and grey";
        // The reason is visible before pressing the button.
        Assert.False(selling.SellButton.Interactable);
        Assert.Equal("You can sell your models from level 5 on.", selling.Obstacle.Value);
        // A friend has built this item.
        selling.Initialize(new(own.ItemID, new(own.ItemCategoryID, own.ItemTypeID, "Tower", "", IsResellable: true, own.PriceGold,
            ShopItem: 0, Author: 99, OriginalItem: 0, IsDeleted: false, own.Data, IsDefault: false, Slot: 0)));
        // The button is hidden here, while a level that is too low just disables it. Author 99 is
        // what makes the difference, as the other values are taken from the own item or don't
        // matter.
        Assert.Equal((false, "Somebody else built this. Only they can sell it."),
            (selling.SellButton.Object.IsActive, selling.Obstacle.Value));
        details.OnDeleteClicked();
        // Takes the last popup, in case others are open below it.
        Screens.Object.GetAllBelow<ConfirmationPopup>()[^1].Ok();
        // No frame has run since the confirmation, so the item leaves the repository at once,
        // without waiting for the server. One of the two remains.
        Assert.Single(OwnSlots());
        run.Frames(1);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Groups are removed through the same question as cube models, although they belong to another
    /// category.
    /// </summary>
    [Fact]
    public void KeptGroup_Removed_LeavesInventory()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => Screens.Get<IUIStack>()!.StackReady);
        var group = new InventoryItem(999,
            new((int)InventoryCategoryType.Blueprints, (int)WorldObjectType.Group, "Village", "", IsResellable: true,
            Price: 0, ShopItem: 0, Author: 0, OriginalItem: 0, IsDeleted: false, Data: [], IsDefault: false, Slot: 9));
        // Put directly into the repository instead of being requested, with an ID that the test
        // chooses.
        Repository.AddItem(group);
        InventoryItemCubeModelHandler.AskToRemove(Screens.Object.GetBelow<InventoryPointerController>()!, group);
        Screens.Object.GetAllBelow<ConfirmationPopup>()[^1].Ok();
        Assert.Null(Repository.FindItem(group.ItemID));
    }

    /// <summary>
    /// The same player is connected twice, and items kept in the garden have to appear in this
    /// client while it stays in its own world.
    /// </summary>
    [Fact]
    public void ItemFromOtherWorld_Added_ShowsOneNotification()
    {
        run.Join("One", QBGameMode.Edit);
        using var elsewhere = SimulatedClient.Join(run.Server, "One", QBGameMode.Edit, "garden");
        run.Until(() => Screens.Get<IUIStack>()!.StackReady);
        var bubble = Screens.Object.GetBelow<InventoryPointerController>()!.Bubble;

        int kept = Keep();
        run.Until(() => Invitation != null);
        // The notification takes the place of the bubble, so that the player isn't told twice.
        Assert.False(bubble.ActiveSelf);
        Invitation!.NotificationClicked();
        run.Frames(30);
        // Clicking the notification has opened the inventory at the page where the new item is.
        // Otherwise its slot wouldn't be found.
        Assert.Equal(kept, Slot(Repository.FindItem(kept)!.SlotPosition).Item!.Get<PlayerInventoryPreviewItem>()!.Item!.ItemID);
        Screens.Get<IUIStack>()!.Pop();

        // The inventory can't be opened during a playtest, so the bubble waits at the button.
        bubble.Parent!.SetActive(false);
        kept = Keep();
        run.Until(() => Repository.FindItem(kept) is not null);
        // The item has arrived, but a notification might follow some frames later. These frames
        // make its absence meaningful.
        run.Frames(10);
        Assert.True(Invitation == null);
        bubble.Parent.SetActive(true);
        // Unlike ActiveSelf, this depends on the parents too. The bubble was switched on while its
        // parent was hidden, and appears together with it.
        Assert.True(bubble.IsActive);

        // Moving and removing an item through the other connection must also reach this client's
        // repository.
        elsewhere.Send(new UpdateInventorySlots(new() { { kept, 20 } }));
        run.Until(() => Repository.FindItem(kept)!.SlotPosition == 20);
        elsewhere.Send(new RemoveItemFromInventory(kept));
        run.Until(() => Repository.FindItem(kept) is null);
        Assert.Empty(run.TakeErrors());

        // Returns the ID of the new inventory item from the server's answer, which this client may
        // not have received yet.
        int Keep() => elsewhere.Ask(new AddWorldObjectToInventory(elsewhere.Create(BuiltInItem.CubeModel, elsewhere.World.RootIdWo)!.Value))
            .Read<InventoryAnswer>().Item;
    }

    /// <summary>
    /// Calculates how large the texts would be on a screen of 800 by 600, without changing the real
    /// screen size.
    /// </summary>
    [Fact]
    public void Texts_SmallScreen_AreLargeEnough()
    {
        const float Width = 800, Height = 600, Smallest = 12;
        run.Join("One", QBGameMode.Edit);
        run.Until(() => Screens.Get<IUIStack>()!.StackReady);
        var canvas = Screens.Get<Canvas>()!;
        // The tighter direction decides. With a reference resolution of 1600 by 900, the scales
        // would be 0.5 and 0.67, and 0.5 would be used.
        float scale = MathF.Min(Width / canvas.ReferenceResolution.X, Height / canvas.ReferenceResolution.Y);
        // Shows the gizmo so that its texts are included in the first check. It needs an object
        // that can be rotated.
        Screens.Get<GizmoController>()!.Show(QBGameControllerBase.WOCM.WorldObjects.Values.First(
            wo => wo.HasInteractionFlag(InteractionFlags.CanRotateY)));
        Check();
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        Screens.Object.GetBelow<InventoryController>()!.TabSelected((int)InventoryCategoryType.Logic);
        Check();
        Screens.Get<IOpenClientShop>()!.Activate(UIPushOption.Blocking);
        Check();

        void Check()
        {
            // Windows need some frames to fill and arrange their texts.
            run.Frames(30);
            // Empty texts show nothing, so their size doesn't matter. For the others, the size in
            // pixels is divided by the current canvas scale and multiplied by that of the small
            // screen. At a scale of 0.5, a text of 24 canvas units just passes with 12 pixels.
            foreach (var text in Screens.Object.GetAllBelow<Text>().Where(text => text.Value.Length > 0))
                Assert.True(text.ShownSize * text.Rect.PixelsPerUnit / canvas.Scale * scale >= Smallest, $"{text.Object} \"{text.Value}\"");
        }
    }

    /// <summary>Includes high, flat and rotated models.</summary>
    [Fact]
    public void Previews_Rotating_FillImageWithoutBeingCutOff()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => Screens.Get<IUIStack>()!.StackReady);
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        Screens.Object.GetBelow<InventoryController>()!.TabSelected((int)InventoryCategoryType.Logic);
        run.Frames(1);
        var previews = Screens.Object.GetAllBelow<InventoryItemPreviewer>();
        // A picture is enabled when its model is ready. Measuring earlier would miss models.
        run.Until(() => previews.TrueForAll(static preview => preview.Picture.Enabled));
        // Rotates quickly, so that the measured frames cover many different angles.
        previews.ForEach(static preview => preview.DegreesPerSecond = 200);
        // Collects for each camera the lowest and highest viewport coordinates over all frames.
        // The image reaches from 0 to 1 in both directions.
        var reach = new Dictionary<Camera, (Vector2 Low, Vector2 High)>();
        var breathing = new HashSet<Camera>();
        for (int i = 0; i < 100; i++)
        {
            run.Frames(1);
            // Each preview has its own root object with a camera and a model, outside the UI
            // hierarchy.
            foreach (var stage in Scenes.Loaded.SelectMany(static scene => scene.Roots).Where(static root => root.Name == "Preview"))
            {
                // Low starts at 1 and high at 0, so the first point within the image replaces
                // both. If a stage had no points, its extent would be -1 and fail the size check
                // below.
                var (eye, low, high) = (stage.GetBelow<Camera>()!, new Vector2(1), Vector2.Zero);
                foreach (var part in stage.GetAllBelow<MeshRenderer>().Where(static part => part.Enabled))
                    foreach (var point in part.Get<MeshFilter>()!.Mesh!.Vertices)
                    {
                        // Vertices are relative to their part. Converting them to world space
                        // first includes the current rotation and size.
                        var seen = eye.WorldToViewport(part.Transform.ToWorld(point));
                        (low, high) = (Vector2.Min(low, new(seen.X, seen.Y)), Vector2.Max(high, new(seen.X, seen.Y)));
                    }
                // In the first frame there is no earlier range, so the current one is merged with
                // itself.
                var before = reach.GetValueOrDefault(eye, (low, high));
                reach[eye] = (Vector2.Min(low, before.Item1), Vector2.Max(high, before.Item2));
                if (stage.GetBelow<CollectibleEffects>() != null)
                    breathing.Add(eye);
            }
        }
        // A preview without a stage would otherwise go unnoticed, because the following checks
        // look at measured cameras.
        Assert.Equal(previews.Count, reach.Count);
        Assert.All(reach, seen =>
        {
            var (low, high) = seen.Value;
            // A single vertex beyond the edge in any frame would be cut off.
            Assert.True(low is { X: >= 0, Y: >= 0 } && high is { X: <= 1, Y: <= 1 }, $"{seen}");
            // Stars change their size by a quarter all the time, and need space for that.
            float least = breathing.Contains(seen.Key) ? 0.48f : 0.65f;
            // One direction is enough, since a high or flat model can't fill both. A range from
            // 0.1 to 0.8 has an extent of 0.7 and passes.
            Assert.True(high.X - low.X > least || high.Y - low.Y > least, $"{seen}");
        });
    }

    /// <summary>It took ten seconds on a server that was far away, because of an image that the server doesn't need.</summary>
    [Fact]
    public void Model_AddedToInventory_DoesNotWaitForUploads()
    {
        JoinWithModel();
        bool isUploaded = false;
        // Keeps the upload queue busy with a large upload. If adding the item waited for uploads,
        // the flag would be set by the time the item arrives.
        DataUploadManager.UploadData(new byte[1_000_000], () => isUploaded = true);
        // Goes through the context menu like a player, because the waiting message belongs to this
        // path and not just to the request.
        Screens.Get<ContextMenuController>()!.ShowContextMenu(FindModel()!, default);
        Scenes.FindFirst<ContextMenu>()!.Object.GetAllBelow<ContextMenuButton>().Find(entry => entry.Text.Value == "Add To Inventory")!
            .Get<Button>()!.Click();
        run.Until(() => OwnSlots().Length == 1);
        Assert.False(isUploaded);
        run.Frames(2);
        // The waiting message, too, has to disappear without the upload.
        Assert.DoesNotContain("PleaseWait", Screens.Get<UIStack>()!.Names);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// There used to be a message for each click. The player's level arrives shortly after joining, when the page may already be open.
    /// </summary>
    [Fact]
    public void SellButton_DoubleClickedWhenLevelIsKnown_ReportsOnce()
    {
        // Changed before joining, so that the server sends level 5 to the client.
        run.Server.Profiles.FindOrCreate("One").Change(static profile => profile.Level = 5);
        JoinWithModel();
        QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(FindModel()!.Id);
        run.Until(() => OwnSlots().Length == 1);
        Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        run.Frames(2);
        Slot(OwnSlots()[0]).Item!.Get<PlayerInventoryPreviewItem>()!.AdditionalItemSettingsPressed();
        // The real level must have arrived before it is overwritten. Otherwise it could arrive
        // later and replace the 0 that stands for an unknown level.
        run.Until(() => QBGameControllerBase.LocalPlayer.Level == 5);
        QBGameControllerBase.LocalPlayer.SetInitialLevel(0);
        Screens.Object.GetBelow<InventoryItemCubeModelHandler>()!.OnSellClicked();
        run.Frames(1);
        var selling = Screens.Object.GetBelow<InventoryItemPreviewSell>()!;
        (selling.Name.Value, selling.Description.Value) = ("Tower", "Long and grey");
        Assert.False(selling.SellButton.Interactable);
        // The page is already open and has to notice the new level by itself, within one frame.
        QBGameControllerBase.LocalPlayer.SetInitialLevel(5);
        run.Frames(1);
        Assert.True(selling.SellButton.Interactable);
        selling.SellButton.Click();
        selling.SellButton.Click();
        // Waits for the answers to both clicks, if there were two requests, so that a second
        // message would be counted.
        run.Settle();
        run.Frames(2);
        Assert.Single(Screens.Get<UIStack>()!.Names, "Notice");

        // The builder closes the page before the server has responded.
        var item = Repository.GetItemsInCategory(InventoryCategoryType.CubeModels).First(item => !item.IsDefaultInvItem);
        // An ID other than 0 means that the item is in the shop.
        Assert.NotEqual(0, item.ShopInventoryID);
        // The first round changes the name of the item in the shop, and the second removes it from
        // there.
        foreach (bool isRemoved in (ReadOnlySpan<bool>)[false, true])
        {
            Screens.Object.GetBelow<InventoryItemCubeModelHandler>()!.OnSellClicked();
            run.Frames(1);
            // Takes the newest page, as an earlier one may still exist.
            selling = Screens.Object.GetAllBelow<InventoryItemPreviewSell>()[^1];
            selling.Name.Value = "Castle";
            (isRemoved ? selling.RemoveButton : selling.SellButton).Click();
            Screens.Get<IUIStack>()!.Close(selling.Object);
            run.Settle();
            run.Frames(2);
            // The item was looked up before the loop, so this same object must be updated although
            // its page is gone. Removing it from the shop sets the ID to 0 and keeps the name.
            Assert.Equal(("Castle", isRemoved), (item.Name, item.ShopInventoryID == 0));
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The server rejects the first one, because its name is blank. The builder has closed that page.</summary>
    [Fact]
    public void Sale_AfterRejectedOne_ReportsItsOwnResult()
    {
        run.Server.Profiles.FindOrCreate("One").Change(static profile => profile.Level = 5);
        JoinWithModel();
        for (int i = 0; i < 2; i++)
            QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(FindModel()!.Id);
        // Selling needs level 5, which may arrive later than the items.
        run.Until(() => OwnSlots().Length == 2 && QBGameControllerBase.LocalPlayer.Level == 5);
        // Holds back both answers, so that the rejection arrives when the second sale is already
        // waiting for its own.
        using (run.PauseRoom())
        {
            Screens.Get<IUIStack>()!.Close(Sell(OwnSlots()[0], " "));
            Sell(OwnSlots()[1], "Castle");
        }
        run.Settle();
        run.Frames(2);
        // The single message belongs to the second sale. The rejection is not shown, nor mistaken
        // for the second result.
        Assert.Equal("Successfully added Castle to your shop.", Assert.Single(Screens.Object.GetAllBelow<NotificationPopup>()).Text.Value);
        // In the order of item IDs, which OwnSlots uses too: the rejected item keeps its name, and
        // the other one is called Castle.
        Assert.Equal([false, true], Repository.GetItemsInCategory(InventoryCategoryType.CubeModels).Where(item => !item.IsDefaultInvItem)
            .OrderBy(item => item.ItemID).Select(item => item.Name == "Castle"));
        Assert.Empty(run.TakeErrors());

        // Sells the item in a slot under the given name and returns the page, without waiting for
        // the answer. The last handler and page are used because those of an earlier call may
        // still be open.
        SceneObject Sell(int slot, string name)
        {
            Screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
            run.Frames(2);
            Slot(slot).Item!.Get<PlayerInventoryPreviewItem>()!.AdditionalItemSettingsPressed();
            run.Frames(1);
            Screens.Object.GetAllBelow<InventoryItemCubeModelHandler>()[^1].OnSellClicked();
            run.Frames(1);
            var page = Screens.Object.GetAllBelow<InventoryItemPreviewSell>()[^1];
            (page.Name.Value, page.Description.Value) = (name, "Long and grey");
            page.SellButton.Click();
            return page.Object;
        }
    }

    /// <summary>Other messages may be displayed above all windows.</summary>
    [Fact]
    public void Windows_AfterPurchaseOrSelection_CloseWithoutAffectingOthers()
    {
        run.Join("One", QBGameMode.Edit);
        var stack = Screens.Get<UIStack>()!;
        run.Until(() => stack.StackReady);
        // The shop has no tab for this category, and shows another one.
        Screens.Get<IOpenClientShopTab>()!.OpenTab(UIPushOption.Blocking, (int)InventoryCategoryType.CubeModels);
        run.Frames(2);
        Screens.Object.GetBelow<EditModeClientShopItem>()!.SlotPressed();
        // Lies above the offer, so closing whatever is on top would hit the wrong window.
        Screens.Get<IModalPopupCreator>()!.Create("Hello", "");
        Assert.Equal(["Shop", "Offer", "Notice"], Open());
        // Has no effect until the player has had time to read the price.
        var question = Screens.Object.GetBelow<PurchaseWindow>()!;
        question.Accept();
        Assert.Equal(3, Open().Length);
        // Ends as soon as an acceptance counts, which changes the number of open windows from
        // three to four.
        run.Until(() =>
        {
            question.Accept();
            return Open().Length != 3;
        });
        Assert.Equal(["Shop", "Offer", "Notice", "PleaseWait"], Open());
        // The purchase closes the shop, the offer and the waiting message, and leaves the notice
        // that lay between them.
        run.Until(() => Open().Length == 1);

        // A material selected for one object isn't applied to the next.
        var (materials, chosen) = (Screens.Get<MaterialsControllerEditMode>()!, new List<byte>());
        // The callback applies to one choice. Material 2 goes to it, and material 3 becomes the
        // current one for modeling instead.
        materials.Choose(1, chosen.Add);
        materials.OnMaterialClicked(2);
        materials.OnMaterialClicked(3);
        Assert.Equal([2], chosen);
        Assert.Equal(3, ((DesktopEditModeController)Screens).EditModeStateMachine!.CubeModelingStateMachine.CurrentMaterialId);
        Assert.Equal(["Notice"], Open());
        Assert.Empty(run.TakeErrors());

        // Leaves out the permanent entries at the bottom of the stack, up to the first shop or
        // notice.
        string[] Open() => [.. stack.Names.SkipWhile(name => name != "Shop" && name != "Notice")];
    }

    /// <summary>
    /// Recognizes the model by the exact position at which JoinWithModel creates it, so both places
    /// must be changed together. Null until the server has created it.
    /// </summary>
    static QBCubeModelInstance? FindModel() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCubeModelInstance>()
        .FirstOrDefault(model => model.WorldPosition == new Vector3(0, 30, 0));

    /// <summary>
    /// Slots of the items that aren't default ones, sorted by item ID. An index therefore stays
    /// with the same item when it is moved.
    /// </summary>
    static int[] OwnSlots() =>
        [.. Repository.GetItemsInCategory(InventoryCategoryType.CubeModels).Where(item => !item.IsDefaultInvItem)
            .OrderBy(item => item.ItemID).Select(item => item.SlotPosition)];

    /// <summary>
    /// Finds slots that the UI currently contains, so the inventory must be open at the right page.
    /// </summary>
    static InventorySlot Slot(int number) => Screens.Object.GetAllBelow<InventorySlot>().Find(slot => slot.AbsoluteSlot == number)!;

    static Vector2 PlaceOf(int slot) => Slot(slot).Rect.ScreenPosition;

    /// <summary>Joins as a builder and creates a cube model.</summary>
    void JoinWithModel()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => Screens.Get<IUIStack>()!.StackReady);
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
            new(1, 21, 0), new(0, 30, 0), Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
        // The model is created by the server, and appears here some time after the request.
        run.Until(() => FindModel() is not null);
    }

    void Drag(int from, int to) => Drag(PlaceOf(from), PlaceOf(to));

    /// <summary>
    /// Moves through intermediate points in separate frames, as a single jump wouldn't resemble a
    /// real drag. The inventory must be open, since slot 0 serves as the reference for the size.
    /// </summary>
    void Drag(Vector2 from, Vector2 to)
    {
        Input.FeedPointer(from);
        run.Frames(1);
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        for (int i = 1; i <= 5; i++)
        {
            // Dividing by a float gives the steps 0.2, 0.4 and so on up to 1. Integer division
            // would stay at 0 until the last step.
            Input.FeedPointer(Vector2.Lerp(from, to, i / 5f));
            run.Frames(1);
        }
        // The dragged item keeps its size and its position relative to the pointer.
        var dragged = InventoryItemDragHandler.Dragged!.Rect;
        Assert.Equal(Slot(0).Rect.Size, dragged.Size);
        Assert.InRange(Vector2.Distance(to, dragged.ScreenPosition), 0, 2);
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(2);
    }

    /// <summary>
    /// Pressing and releasing happen in different frames, so that the UI sees both.
    /// </summary>
    void Click(Vector2 place, Key button)
    {
        Input.FeedPointer(place);
        run.Frames(1);
        Input.FeedKey(button, true);
        run.Frames(1);
        Input.FeedKey(button, false);
        run.Frames(2);
    }
}
