/*
 * Keeps shop items in one list per fixed category: AddItem files them, and
 * ReorganizeBySlotPositions renumbers their slots.
 */
namespace Pavuro.Client.Inventory;

/// <summary>What builders can buy, by category.</summary>
public sealed class ClientShopRepository
{
    readonly OrderedDictionary<InventoryCategoryType, List<ShopItem>> repository = new()
    {
        { InventoryCategoryType.PremiumModels, [] }, { InventoryCategoryType.Pickups, [] }, { InventoryCategoryType.Blueprints, [] },
        { InventoryCategoryType.Logic, [] }, { InventoryCategoryType.AdvancedLogic, [] },
    };

    /// <summary>
    /// Returns a new collection, so later additions don't show in it, though the items are shared.
    /// A category missing from the repository throws.
    /// </summary>
    public IReadOnlyList<ShopItem> GetItemsInCategory(InventoryCategoryType category) => [.. repository[category]];

    public void AddItem(ShopItem item)
    {
        if (repository.TryGetValue((InventoryCategoryType)item.ItemCategoryID, out var items))
            items.Add(item);
        else
            Log.Error("Item in inventory with category which isn't valid.");
    }

    /// <summary>Closes the gaps between the places in each category.</summary>
    public void ReorganizeBySlotPositions()
    {
        foreach (var items in repository.Values)
        {
            int slot = 0;
            // Slots 2, 5 and 9 become 0, 1 and 2. Equal slots keep their list order because
            // OrderBy is stable. The lists themselves aren't reordered.
            foreach (var item in items.OrderBy(item => item.SlotPosition).ToArray())
                item.SlotPosition = slot++;
        }
    }
}
