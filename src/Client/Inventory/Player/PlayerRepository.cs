namespace Pavuro.Client.Inventory;

/// <summary>What the player owns, whatever kind it is.</summary>
public sealed class PlayerRepository : ARepository
{
    public Dictionary<int, QBItem> PlayerInventory { get; } = [];

    public Dictionary<int, QBItem> GetItemsByItemCategory(params ReadOnlySpan<int> categories)
    {
        int[] wanted = [.. categories];
        return PlayerInventory.Where(item => wanted.Contains(item.Value.ItemCategoryID)).ToDictionary();
    }

    /// <summary>How many items were made from that one.</summary>
    public int CountItemsWithOriginalID(int originalId) => originalId == 0 ? 1 : PlayerInventory.Values.Count(item => item.OriginalItemID == originalId);

    public override void RemoveItem(int itemId)
    {
        PlayerInventory.Remove(itemId);
        base.RemoveItem(itemId);
    }

    public void CreateWorldObjectHierarchies() => CreateWorldObjectHierarchies(PlayerInventory.Values);
}
