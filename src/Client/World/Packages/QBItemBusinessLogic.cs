namespace Pavuro.Client.World;

/// <summary>The catalogue of all items that the session has heard of.</summary>
public sealed class QBItemBusinessLogic
{
    readonly Dictionary<int, QBItem> items = [];

    /// <summary>Null for an item that the session hasn't heard of.</summary>
    public QBItem? GetItem(int itemID) => items.GetValueOrDefault(itemID);

    /// <summary>Notes what kind of item it is. Later news replace earlier ones.</summary>
    public void AddItemWithNoData(int itemID, bool resellable, int itemCategoryID, int itemTypeID, string name) => items[itemID] = new()
    {
        ItemID = itemID, Resellable = resellable, ItemCategoryID = itemCategoryID, ItemTypeID = itemTypeID, Name = name,
    };

    /// <summary>Whether a builder may keep what was made from this item, to place it again.</summary>
    public bool CanAddItemToInventory(int itemID) => GetItem(itemID)?.Resellable == true;
}
