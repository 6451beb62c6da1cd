/*
 * Turns server messages and answers about items, the shop and gold into changes of the session's
 * state. Register connects the messages to handlers, and the longer handlers are static methods.
 * The inventory repository is created by the first inventory list or successful addition, the shop
 * repository by the first shop list, and later messages fill the same instances. Items are also
 * registered with Game.ItemBusinessLogic without their content, including deleted ones that the
 * inventory leaves out.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Inventory;

/// <summary>Handles messages about items and purchases.</summary>
public sealed class InventoryModule : GameModule
{
    static IEditModeUI EditModeUI =>
        QBGameControllerBase.EditModeUI ?? throw new InvalidOperationException("The edit mode UI is missing.");

    public override void Register(MessageDispatcher messages)
    {
        // The message maps ids to names, but ItemCategories takes ids by name, so the pairs are
        // swapped. Two categories with the same name would throw here.
        messages.On<ItemCategoriesListed>(list =>
            Game.ItemCategories = new(list.Names.ToDictionary(category => category.Value, category => category.Key)));
        messages.On<PlanetOwnershipTypesListed>(list =>
        {
            foreach (var (id, name) in list.Names)
                Game.PlayerRepository.PlanetOwnershipTypes.Add(id, name);
        });
        messages.On<BuiltInItemsListed>(list =>
        {
            foreach (var (id, item) in list.Items)
                Game.ItemBusinessLogic.AddItemWithNoData(id, item.IsResellable, item.Category, item.Type, item.Name);
        });
        messages.On<InventoryListed>(OnInventoryListed);
        messages.On<ShopListed>(OnShopListed);
        // Before the inventory exists there is nothing to remove, so the message is ignored.
        messages.On<ItemRemovedFromInventory>(gone => EditModeUI.PlayerInventoryRepository?.RemoveItem(gone.Item));
        messages.OnQuery(QueryType.Item, (data, instigator) => Game.ReceivedItemFromQuery.All?.Invoke(this, new(data, instigator)));

        messages.OnAnswer<AddWorldObjectToInventory, InventoryAnswer>(OnAddItemToInventory);
        messages.OnAnswer<AddWorldObjectToInventoryDev, InventoryAnswer>(answer =>
        {
            // Runs first so that the item is already in the inventory when the listeners get the
            // text. After a failure it only logs, and the listeners are still told.
            OnAddItemToInventory(answer);
            Game.OnAddWorldObjectToInventoryCallbackDev.All?.Invoke(answer.IsDone
                ? $"Successfully added model to your inventory. ItemID is: {answer.Values.Item}" : "Item not added to inventory");
        });
        messages.OnAnswer<AddItemToMarketPlace, MarketPlaceAnswer>(OnAddItemToMarketPlace);
        messages.OnAnswer<PurchaseProduct, PurchaseAnswer>(OnPurchaseProduct);
        messages.OnAnswer<UpdateGold, GoldAnswer>(answer =>
        {
            if (answer.Values.Gold is { } gold)
                Game.LocalPlayer.SetGold(gold);
        });
    }

    static void OnInventoryListed(InventoryListed list)
    {
        var inventory = EditModeUI.PlayerInventoryRepository ??= new();
        foreach (var (id, record) in list.Items)
        {
            // Throws if an item that isn't deleted has no content or slot, which also skips the
            // rest of the list. If item 7 is known in slot 2 and listed in slot 5, the known
            // object is kept and moved to 5, and the new one is dropped.
            var item = new InventoryItem(id, record);
            // The player may have moved a known item in another window, or got it there while joining this world.
            if (!item.IsDeleted && inventory.FindItem(id) is { } known)
                inventory.MoveItem(known, item.SlotPosition);
            else if (!item.IsDeleted)
                inventory.AddItem(item);
            // Deleted items can still be in the world.
            Game.ItemBusinessLogic.AddItemWithNoData(id, item.Resellable, item.ItemCategoryID, item.ItemTypeID, item.Name);
        }
    }

    static void OnShopListed(ShopListed list)
    {
        var shop = EditModeUI.ClientShopRepository ??= new();
        foreach (var (id, record) in list.Items)
            shop.AddItem(new(id, record));
        // A list can arrive in several messages, so the slots are arranged only after the last
        // one.
        if (!list.MoreFollow)
            shop.ReorganizeBySlotPositions();
    }

    static void OnAddItemToInventory(Answer<InventoryAnswer> answer)
    {
        if (!answer.IsDone)
        {
            Log.Warning(
                "Failed to add to inventory. This is probably because world object was deleted before operation req reached server.");
            return;
        }
        var inventory = EditModeUI.PlayerInventoryRepository ??= new();
        var values = answer.Values;
        // May be null; then the description stays empty and no object gets the new id.
        var kept = Game.WorldObjectClientManager.GetWorldObjectClient(values.Object);
        // The response doesn't contain the description, so copy it from the original item.
        var item = new InventoryItem(values) { Description = kept is null ? "" : inventory.FindItem(kept.ItemId)?.Description ?? "" };
        inventory.AddItem(item);
        Game.ItemBusinessLogic.AddItemWithNoData(item.ItemID, item.Resellable, item.ItemCategoryID, item.ItemTypeID, item.Name);
        // Must come after the description lookup, which needs the object's previous ItemId.
        kept?.TraverseRecursiveTail(wo => wo.ItemId = item.ItemID);
    }

    static void OnAddItemToMarketPlace(Answer<MarketPlaceAnswer> answer)
    {
        if (answer.IsDone)
        {
            var (item, shopItem) = answer.Values;
            // With a nonzero id here, the sell page offers an update instead of a first sale.
            EditModeUI.PlayerInventoryRepository?.UpdateShopInventoryID(item, shopItem);
        }
        else
        {
            Log.Warning("Failed to add item to shop");
        }
    }

    static void OnPurchaseProduct(Answer<PurchaseAnswer> answer)
    {
        var (product, gold) = answer.Values;
        // Handlers also receive failed purchases, told apart by the return code, and run before
        // the gold changes.
        if (Game.PurchaseProductResponseHandler.All is { } handler)
        {
            handler(answer.ReturnCode, product);
            BrowserComm.ToJavaScript.RefreshCredentials();
        }
        if (answer.IsDone)
            Game.LocalPlayer.SetGold(gold ?? throw new ParameterException("The purchase response contains no gold amount"));
    }
}
