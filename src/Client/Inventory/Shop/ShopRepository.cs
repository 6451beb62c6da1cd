namespace Pavuro.Client.Inventory;

/// <summary>What the shop offers, whatever kind it is.</summary>
public sealed class ShopRepository : ARepository
{
    public Dictionary<int, QBItem> ShopInventory { get; } = [];

    public List<int> ItemCategoriesInShop { get; } = [];

    public Dictionary<int, QBItem> GetItemsByItemCategories(params ReadOnlySpan<int> categories)
    {
        int[] wanted = [.. categories];
        return ShopInventory.Where(item => wanted.Contains(item.Value.ItemCategoryID)).ToDictionary();
    }

    /// <summary>Closes the gaps between the items of each category.</summary>
    public void ReorganizeItemsByItemType(bool notifyOfChange)
    {
        foreach (int category in ItemCategoriesInShop)
            Renumber(GetItemsByItemCategories(category).Keys);
        if (notifyOfChange)
            NotifyRepositoryChange();
    }

    public override void RemoveItem(int itemId)
    {
        ShopInventory.Remove(itemId);
        base.RemoveItem(itemId);
    }

    public void CreateWorldObjectHierarchies() => CreateWorldObjectHierarchies(ShopInventory.Values);
}
