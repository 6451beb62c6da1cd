/*
 * Checks which accessories the shop tabs list and in what order, which tabs are offered, and how
 * remaining time is written. The tab tests share one static catalog and only read it, so their
 * expected numbers follow from its entries, without a running game.
 */
using Pavuro.Client.AvatarEditor;
using Pavuro.Model;
using static Pavuro.Model.AccessoryCategoryClient;

namespace Pavuro.Client.Tests.AvatarEditor;

public class AccessoryCategoriesTest
{
    /// <summary>
    /// The bundle refers to accessories by MetaDataId, which is Id plus 100 here: 103 and 102 mean
    /// accessories 3 and 2, while 999 matches none and must be skipped.
    /// </summary>
    static readonly AccessoryCatalog catalog = new()
    {
        Bundle = new() { Id = 1, Items = [new() { MetaDataId = 103 }, new() { MetaDataId = 102 }, new() { MetaDataId = 999 }] },
        Accessories = new(new AccessoryData[]
        {
            new() { Id = 1, Cost = 50 }, new() { Id = 2, Cost = 10 }, new() { Id = 3, Cost = 50, IsFeatured = true },
            new() { Id = 4, Cost = 100, Discount = 100, Level = 5 },
            new() { Id = 5, Level = 2, IsOwned = true }, new() { Id = 6, Cost = 5, IsFeatured = true, IsAvailable = false },
            new() { Id = 7, Cost = 7, IsOwned = true, IsAvailable = false },
        }.Select(accessory =>
        {
            (accessory.Category, accessory.MetaDataId, accessory.IsAvailable) =
                (AccessoryCategory.Hat, accessory.Id + 100, accessory.Id is not (6 or 7));
            return KeyValuePair.Create(accessory.Id, accessory);
        })),
    };

    /// <summary>
    /// Hats starts with the owned 5 and 7, then continues by cost with 2 (10), 1 and 3 (50 each).
    /// Accessory 4 is missing because its full discount makes it free, and 6 because it's neither
    /// on sale nor owned.
    /// </summary>
    [Theory]
    // Free accessories are earned, so they are listed with level rewards until players own them. Accessories that aren't on sale are only
    // listed for their owners.
    [InlineData(Hats, false, 5, 7, 2, 1, 3)]
    [InlineData(Hats, true, 5, 7)]
    [InlineData(LevelUnlocks, false, 5, 4)]
    // The featured tab never lists owned accessories, even if only these are selected.
    [InlineData(Featured, false, 3)]
    [InlineData(Featured, true, 3)]
    [InlineData(Bundles, false, 2, 3)]
    [InlineData(Particles, false)]
    public void ShopTab_VariousAccessories_ListsMatchingOnesInOrder(AccessoryCategoryClient tab, bool onlyOwned, params int[] things) =>
        Assert.Equal(things, AccessoryCategories.Of(catalog, tab, onlyOwned).Select(accessory => accessory.Id));

    [Fact]
    public void ShopTabs_NoSpecialOffers_AreHidden()
    {
        Assert.Equal([Hats, Particles, BackAccessories, Bundles, Featured, LevelUnlocks], AccessoryCategories.TabsOf(catalog,
            onlyOwned: false));
        // An empty catalog loses Bundles and Featured, but the other tabs stay even with nothing
        // to list.
        Assert.Equal([Hats, Particles, BackAccessories, LevelUnlocks], AccessoryCategories.TabsOf(new(), onlyOwned: false));
        Assert.Equal([Hats, Particles, BackAccessories, Bundles, Featured], AccessoryCategories.TabsOf(catalog, onlyOwned: true));
    }

    /// <summary>
    /// Days are rounded up past the full ones, so 48 hours already give 3, and negative time is
    /// written as zero.
    /// </summary>
    [Fact]
    public void RemainingTime_TwoDaysOrMore_IsShownInDays() =>
        Assert.Equal(["3 DAYS", "47:59:59", "01:02:05", "00:00:00"],
            new[] { TimeSpan.FromHours(48), new(1, 23, 59, 59), new(1, 2, 5), TimeSpan.FromSeconds(-1) }.Select(TimeLeft.Write));
}
