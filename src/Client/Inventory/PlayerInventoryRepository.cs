namespace Pavuro.Client.Inventory;

/// <summary>What a builder has to place in his worlds, by category.</summary>
public sealed class PlayerInventoryRepository
{
    readonly OrderedDictionary<InventoryCategoryType, List<InventoryItem>> repository = new()
    {
        { InventoryCategoryType.CubeModels, [] }, { InventoryCategoryType.PremiumModels, [] }, { InventoryCategoryType.Pickups, [] },
        { InventoryCategoryType.Blueprints, [] }, { InventoryCategoryType.Logic, [] }, { InventoryCategoryType.AdvancedLogic, [] },
    };

    public event Action? OnInventoryChanged, OnFailedToAddItem;

    /// <summary>Told with the item's category and place.</summary>
    public event Action<int, int>? OnInventoryItemAdded;

    /// <summary>The newest first.</summary>
    public IEnumerable<InventoryItem> GetItemsInCategory(InventoryCategoryType category) => repository[category].AsEnumerable().Reverse();

    public void AddItem(InventoryItem item)
    {
        if (!repository.TryGetValue((InventoryCategoryType)item.ItemCategoryID, out var items))
        {
            Log.Error("Item in inventory with category which isn't valid.");
            return;
        }
        items.Add(item);
        OnInventoryChanged?.Invoke();
        OnInventoryItemAdded?.Invoke(item.ItemCategoryID, item.SlotPosition);
    }

    public void FailedToAddItem() => OnFailedToAddItem?.Invoke();

    /// <summary>Only what players have made themselves can go.</summary>
    public void RemoveItem(int itemID)
    {
        repository[InventoryCategoryType.CubeModels].RemoveAll(item => item.ItemID == itemID);
        OnInventoryChanged?.Invoke();
    }

    /// <summary>The item is on offer in the marketplace, under this number.</summary>
    public void UpdateShopInventoryID(int itemID, int shopInventoryID)
    {
        foreach (var item in repository[InventoryCategoryType.CubeModels])
            if (item.ItemID == itemID)
                item.ShopInventoryID = shopInventoryID;
    }
}
