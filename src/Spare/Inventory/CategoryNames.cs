using Pavuro.Client.Inventory;

namespace Pavuro.Spare;

/// <summary>Finds items by the English title of their category's tab.</summary>
public static class CategoryNames
{
    extension(PlayerInventoryRepository repository)
    {
        /// <summary>Newest first. Empty if there is no such category.</summary>
        public IEnumerable<InventoryItem> GetItemsInCategorySlow(string category) =>
            Find(category) is { } found ? repository.GetItemsInCategory(found) : [];
    }

    extension(ClientShopRepository repository)
    {
        /// <inheritdoc cref="GetItemsInCategorySlow(PlayerInventoryRepository, string)"/>
        public IEnumerable<ShopItem> GetItemsInCategorySlow(string category) =>
            Find(category) is { } found and not InventoryCategoryType.CubeModels ? repository.GetItemsInCategory(found).Reverse() : [];

        public string GetCategoryStringFromId(InventoryCategoryType category) => ItemCategories.Titles[category];
    }

    static InventoryCategoryType? Find(string name)
    {
        foreach (var (category, title) in ItemCategories.Titles)
            if (title == name)
                return category;
        return null;
    }
}
