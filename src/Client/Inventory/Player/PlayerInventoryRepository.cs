namespace Pavuro.Client.Inventory;

/// <summary>What a builder has to place in his worlds, by category.</summary>
public sealed class PlayerInventoryRepository
{
    readonly Dictionary<InventoryCategoryType, List<InventoryItem>> repository = ItemCategories.Titles.Keys.ToDictionary(category => category, _ => new List<InventoryItem>());

    public event Action? OnInventoryChanged, OnFailedToAddItem;

    /// <summary>Told with the item's category and place.</summary>
    public event Action<int, int>? OnInventoryItemAdded;

    /// <summary>The newest first.</summary>
    public IEnumerable<InventoryItem> GetItemsInCategory(InventoryCategoryType category) => repository[category].AsEnumerable().Reverse();

    /// <summary>Of the last item; a category never has less than two places.</summary>
    public int HighestSlotIndex(InventoryCategoryType category) => repository[category].Select(item => item.SlotPosition).Append(1).Max();

    /// <summary>How many items were made from the same one.</summary>
    public int CountItemsWithOriginalID(InventoryItem item) =>
        item.OriginalItemID == 0 ? 1 : repository[(InventoryCategoryType)item.ItemCategoryID].Count(other => other.OriginalItemID == item.OriginalItemID);

    public InventoryItem? FindItem(int itemID) => repository.Values.SelectMany(items => items).FirstOrDefault(item => item.ItemID == itemID);

    /// <summary>The first item that holds a thing of that kind; null where none does.</summary>
    public InventoryItem? FindItem(InventoryCategoryType category, WorldObjectType type) => repository[category].Find(item => ObjectTexts.Holds(item.Data!, type));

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

    public void AddPurchasedItem(ShopItem bought) =>
        AddItem(new(bought) { SlotPosition = repository[(InventoryCategoryType)bought.ItemCategoryID].Count });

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
