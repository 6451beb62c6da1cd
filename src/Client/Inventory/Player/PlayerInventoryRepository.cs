using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Inventory;

/// <summary>The items that a builder can place, by category.</summary>
public sealed class PlayerInventoryRepository
{
    readonly Dictionary<InventoryCategoryType, List<InventoryItem>> repository =
        ItemCategories.Titles.Keys.ToDictionary(category => category, _ => new List<InventoryItem>());

    public event Action? OnInventoryChanged;

    /// <summary>Called with the item's category and slot.</summary>
    public event Action<int, int>? OnInventoryItemAdded;

    /// <summary>The newest item comes first.</summary>
    public IEnumerable<InventoryItem> GetItemsInCategory(InventoryCategoryType category) => repository[category].AsEnumerable().Reverse();

    /// <summary>The slot of the last item, but at least 1.</summary>
    public int HighestSlotIndex(InventoryCategoryType category) => repository[category].Select(item => item.SlotPosition).Append(1).Max();

    /// <summary>The number of items with the same original.</summary>
    public int CountItemsWithOriginalID(InventoryItem item) =>
        item.OriginalItemID == 0
            ? 1
            : repository[(InventoryCategoryType)item.ItemCategoryID].Count(other => other.OriginalItemID == item.OriginalItemID);

    /// <summary>Whether the player can sell and delete the item.</summary>
    public bool IsOwnWork(InventoryItem item) => item is { Resellable: true, IsDefaultInvItem: false }
        && (item.ItemCategoryID == (int)InventoryCategoryType.CubeModels || CountItemsWithOriginalID(item) > 1);

    public InventoryItem? FindItem(int itemID) =>
        repository.Values.SelectMany(items => items).FirstOrDefault(item => item.ItemID == itemID);

    /// <summary>Finds the first item that contains an object of the given type.</summary>
    public bool GetItemByWorldObjectTypeInCategory(InventoryCategoryType category, WorldObjectType type,
        [NotNullWhen(true)] out InventoryItem? item) =>
        (item = repository[category].Find(other => ObjectTexts.Holds(other.Data!, type))) is not null;

    public int CategoryItemCount(InventoryCategoryType category) => repository[category].Count;

    public static void SwapItemSlotPositions(InventoryItem from, InventoryItem to) =>
        (from.SlotPosition, to.SlotPosition) = (to.SlotPosition, from.SlotPosition);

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
        AddItem(new(bought) { SlotPosition = CategoryItemCount((InventoryCategoryType)bought.ItemCategoryID) });

    public void MoveItem(InventoryItem item, int slot)
    {
        item.SlotPosition = slot;
        OnInventoryChanged?.Invoke();
    }

    public void RemoveItem(InventoryItem item)
    {
        repository[(InventoryCategoryType)item.ItemCategoryID].Remove(item);
        OnInventoryChanged?.Invoke();
    }

    /// <summary>Only items by players can be deleted.</summary>
    public void RemoveItem(int itemID)
    {
        repository[InventoryCategoryType.CubeModels].RemoveAll(item => item.ItemID == itemID);
        OnInventoryChanged?.Invoke();
    }

    /// <summary>Stores an item's id in the marketplace.</summary>
    public void UpdateShopInventoryID(int itemID, int shopInventoryID)
    {
        foreach (var item in repository[InventoryCategoryType.CubeModels])
            if (item.ItemID == itemID)
                item.ShopInventoryID = shopInventoryID;
    }
}
