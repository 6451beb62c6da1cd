namespace Pavuro.Client.Inventory;

/// <summary>All items that the player owns.</summary>
public sealed class PlayerRepository : ARepository
{
    public Dictionary<int, QBItem> PlayerInventory => Items;

    public Dictionary<int, QBItem> GetItemsByItemCategory(params ReadOnlySpan<int> categories) => FindItems(categories);

    /// <summary>The number of items with the given original.</summary>
    public int CountItemsWithOriginalID(int originalId) =>
        originalId == 0 ? 1 : PlayerInventory.Values.Count(item => item.OriginalItemID == originalId);
}
