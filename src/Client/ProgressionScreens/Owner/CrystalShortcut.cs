using Pavuro.Client.Inventory;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>
/// Tells owners that crystals add tiers to their game, and opens the inventory at the crystals. Missing ones are bought first.
/// </summary>
public sealed class CrystalShortcut : PopElement
{
    const InventoryCategoryType Category = InventoryCategoryType.Pickups;

    static readonly WorldObjectType[] crystals = [WorldObjectType.GamePoint, WorldObjectType.GamePointChest];

    public void GetCrystals()
    {
        var inventory = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;
        var (stack, window) = (FindAbove<IUIStack>()!, FindAbove<IPlayerInventory>());
        if (inventory.GetItemByWorldObjectTypeInCategory(Category, crystals[0], out _))
            Open();
        else
            Buy(0);

        // One after another, so that each response belongs to its own request.
        void Buy(int index)
        {
            if (index == crystals.Length)
            {
                Open();
                return;
            }
            var shop = QBGameControllerBase.EditModeUI!.ClientShopRepository!;
            if (!shop.GetItemByWorldObjectTypeInCategory(Category, crystals[index], out var item))
            {
                Log.Warning("Tried to buy crystal item but it couldn't be found in shop inventory.");
                Buy(index + 1);
                return;
            }
            GoldPurchase.Start(this, item.PriceGold, new(QBProductType.Item, new(Item: item.ItemID)), () =>
            {
                shop.RemoveItem(item);
                inventory.AddPurchasedItem(item);
                Buy(index + 1);
            });
        }

        void Open()
        {
            if (!inventory.GetItemByWorldObjectTypeInCategory(Category, crystals[0], out var crystal))
                return;
            // The owner has found the inventory, so the hint about it isn't needed anymore.
            FirstTimeEventManager.Note(FirstTimeEvent.BM_PlaceBazooka);
            stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.Popup);
            window?.ActivateAtCategoryWithSlot(UIPushOption.Blocking, (int)Category, crystal.SlotPosition);
        }
    }
}
