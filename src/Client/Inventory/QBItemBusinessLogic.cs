namespace Pavuro.Client.Inventory;

/// <summary>The catalogue of all items that the session has heard of.</summary>
public sealed class QBItemBusinessLogic
{
    readonly Dictionary<int, QBItem> items = [];

    /// <summary>The first thing that is told about an item holds.</summary>
    public void AddItem(QBItem item)
    {
        if (!items.TryAdd(item.ItemID, item))
            Log.Warning("Item already added to business logic. Will be overwritten!");
    }

    /// <summary>Whether a builder may keep what was made from this item, to place it again.</summary>
    public bool CanAddItemToInventory(int itemID) => items.GetValueOrDefault(itemID)?.Resellable == true;
}
