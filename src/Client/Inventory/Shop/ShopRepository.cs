namespace Pavuro.Client.Inventory;

/// <summary>All items in the shop.</summary>
public sealed class ShopRepository : ARepository
{
    public Dictionary<int, QBItem> ShopInventory => Items;

    public List<int> ItemCategoriesInShop { get; } = [];

    public Dictionary<int, QBItem> GetItemsByItemCategories(params ReadOnlySpan<int> categories) => FindItems(categories);

    /// <summary>Removes the gaps between the items in each category.</summary>
    public void ReorganizeItemsByItemType(bool notifyOfChange)
    {
        foreach (int category in ItemCategoriesInShop)
            Renumber(GetItemsByItemCategories(category).Keys);
        if (notifyOfChange)
            NotifyRepositoryChange();
    }
}
