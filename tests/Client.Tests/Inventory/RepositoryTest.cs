/*
 * Checks that reorganizing a shop closes the gaps between the slots of each listed category, keeps
 * the order of its items, and tells listeners only when asked to.
 */
using Pavuro.Client.Inventory;

namespace Pavuro.Client.Tests.Inventory;

public sealed class RepositoryTest
{
    [Fact]
    public void ShopItems_Reorganized_HaveNoGapsPerCategory()
    {
        var shop = new ShopRepository { ItemCategoriesInShop = { 1, 2 } };
        int told = 0;
        foreach (var (id, category, slot) in new[] { (10, 1, 7), (11, 1, 3), (12, 2, 4), (13, 1, 5), (14, 3, 9) })
        {
            shop.ShopInventory.Add(id, new() { ItemID = id, ItemCategoryID = category });
            shop.MoveItem(id, slot);
        }
        shop.OnRepositoryChange += changed => told += changed == shop ? 1 : 0;
        shop.ReorganizeItemsByItemType(notifyOfChange: false);
        // By slot, category 1 holds 11, 13 and 10, which get 0, 1 and 2. Category 3 isn't listed,
        // so 14 stays at 9.
        Assert.Equal([2, 0, 0, 1, 9], Slots());
        shop.SwapItems(10, 11);
        shop.RemoveItem(13);
        shop.ReorganizeItemsByItemType(notifyOfChange: true);
        Assert.Equal([0, 1, 0, null, 9], Slots());
        // Told by the swap, the removal and the second reorganization.
        Assert.Equal((3, 2), (told, shop.GetItemsByItemCategories(1).Count));

        IEnumerable<int?> Slots() => Enumerable.Range(10, 5).Select(shop.GetSlotIndex);
    }
}
