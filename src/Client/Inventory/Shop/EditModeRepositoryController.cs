using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Buys items for builders, and moves them from the shop to the inventory. Must be above the windows in the hierarchy.</summary>
public sealed class EditModeRepositoryController : Component
{
    public void PurchaseClientShopItem(ShopItem item, PurchaseWindow window, Action bought) =>
        window.Pay(new(QBProductType.Item, new(Item: item.ItemID)), _ =>
        {
            bought();
            var screens = QBGameControllerBase.EditModeUI!;
            screens.ClientShopRepository!.RemoveItem(item);
            screens.PlayerInventoryRepository!.AddPurchasedItem(item);
        });
}
