/*
 * Shows one item for sale in a shop slot and starts its purchase. Initialize fills the slot and
 * must run before SlotPressed, which reads the stored item. A press hands the item straight to the
 * editor if building is free, otherwise it opens a popup. Once the player confirms there, the
 * popup passes the item and its PurchaseWindow to the nearest IPurchaseClientShopItem above it.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>An item for sale in its slot.</summary>
public sealed class EditModeClientShopItem : Component
{
    ShopItem? item;

    public required InventoryItemPreviewer Previewer { get; set; }

    public required Text Name { get; set; }

    /// <summary>Only for items by players.</summary>
    public required Text Maker { get; set; }

    public required Text Price { get; set; }

    public required ItemPurchasePopup PopupTemplate { get; set; }

    /// <summary>Members can use all items for free.</summary>
    static bool BuildsForFree =>
        QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.FreeBuildingSceneObjects);

    public void Initialize(ShopItem item)
    {
        this.item = item;
        (Name.Value, Maker.Value) = (item.ShownName, item.Maker ?? "");
        Price.Value = BuildsForFree ? TM._("Free") : Digits.AmountOf(item.PriceGold);
        Previewer.Show(item.Data);
    }

    public void SlotPressed()
    {
        var stack = FindAbove<IUIStack>();
        if (BuildsForFree)
        {
            // No request is sent on this path: the editor gets the item directly, and the item
            // stays in the shop repository.
            var editor = FindAbove<IAddItemFromInventory>();
            stack?.Close(Object);
            editor?.OnAddItemFromInventory(new(item!));
            return;
        }
        var popup = PopupTemplate.Object.Copy().Get<ItemPurchasePopup>()!;
        stack?.PopGroups(UIGroupFlags.InventoryUISubMenu);
        stack?.Push(popup.Object, UIPushOption.Blocking, null, UIGroupFlags.InventoryUISubMenu, Object);
        popup.Initialize(item!);
    }
}

/// <summary>Shows details of an item for sale, with a button to buy it.</summary>
public sealed class ItemPurchasePopup : Component
{
    public required InventoryItemPreviewer Previewer { get; set; }

    public required PurchaseWindow Window { get; set; }

    public void Initialize(ShopItem item)
    {
        // The handler is looked up only when the player confirms, so the popup must be below the
        // shop in the hierarchy by then.
        Window.Offer(new(item.ShownName, item.ShownDescription, () => item.PriceGold,
            () => FindAbove<IPurchaseClientShopItem>()?.PurchaseItem(item, Window)));
        Previewer.Show(item.Data);
    }
}
