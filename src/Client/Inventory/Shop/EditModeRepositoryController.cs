using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>Buys things for builders: what they have paid for moves from the shop into their inventory. Sits above the windows.</summary>
public sealed class EditModeRepositoryController : Component
{
    public void PurchaseClientShopItem(ShopItem item, PurchaseWindow window, Action bought) =>
        window.Pay(requests => requests.UnlockClientShopInventoryItem(item.ItemID), _ =>
        {
            bought();
            var screens = QBGameControllerBase.EditModeUI!;
            screens.ClientShopRepository!.RemoveItem(item);
            screens.PlayerInventoryRepository!.AddPurchasedItem(item);
        });
}
