namespace Pavuro.Client.World;

/// <summary>All items known in this session.</summary>
public sealed class QBItemBusinessLogic
{
    readonly Dictionary<int, QBItem> items = [];

    /// <summary>Null for an unknown item.</summary>
    public QBItem? GetItem(int itemID) => items.GetValueOrDefault(itemID);

    /// <summary>Adds or replaces an item.</summary>
    public void AddItemWithNoData(int itemID, bool resellable, int itemCategoryID, int itemTypeID, string name) => items[itemID] = new()
    {
        ItemID = itemID, Resellable = resellable, ItemCategoryID = itemCategoryID, ItemTypeID = itemTypeID, Name = name,
    };

    /// <summary>Whether builders can store objects made from this item in their inventory.</summary>
    public bool CanAddItemToInventory(int itemID) => GetItem(itemID)?.Resellable == true;
}
