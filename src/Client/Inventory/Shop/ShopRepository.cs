namespace Pavuro.Client.Inventory;

/// <summary>What the shop offers, whatever kind it is.</summary>
public sealed class ShopRepository : ARepository
{
    public Dictionary<int, QBItem> ShopInventory => Items;

    public List<int> ItemCategoriesInShop { get; } = [];

    public Dictionary<int, QBItem> GetItemsByItemCategories(params ReadOnlySpan<int> categories) => FindItems(categories);

    /// <summary>Closes the gaps between the items of each category.</summary>
    public void ReorganizeItemsByItemType(bool notifyOfChange)
    {
        foreach (int category in ItemCategoriesInShop)
            Renumber(GetItemsByItemCategories(category).Keys);
        if (notifyOfChange)
            NotifyRepositoryChange();
    }
}
