namespace Pavuro.Client.Inventory;

/// <summary>What the player owns, whatever kind it is.</summary>
public sealed class PlayerRepository : ARepository
{
    public Dictionary<int, QBItem> PlayerInventory => Items;

    public Dictionary<int, QBItem> GetItemsByItemCategory(params ReadOnlySpan<int> categories) => FindItems(categories);

    /// <summary>How many items were made from that one.</summary>
    public int CountItemsWithOriginalID(int originalId) =>
        originalId == 0 ? 1 : PlayerInventory.Values.Count(item => item.OriginalItemID == originalId);
}
