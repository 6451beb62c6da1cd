/*
 * Checks which accessories a wardrobe tab shows and in what order, which tabs are offered, and how
 * remaining time is written. The shelf and tab tests read one shared static catalogue, so changing
 * an entry there can shift several expected lists at once.
 */
using Pavuro.Client.Wardrobe;
using Pavuro.Model;
using static Pavuro.Model.AccessoryCategoryClient;

namespace Pavuro.Client.Tests.Wardrobe;

public class ShelvesTest
{
    static readonly AccessoryCatalogue catalogue = new()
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
            // Keyed by Id, whereas the bundle refers to MetaDataId: 102 finds accessory 2, and 999
            // matches none.
            return KeyValuePair.Create(accessory.Id, accessory);
        })),
    };

    /// <summary>
    /// Order matters in these lists. Under Hats the owned 5 and 7 lead, then cost decides (2 at
    /// 10), and 1 stays before 3 at an equal 50. A Discount of 100 makes 4 free, so it stands only
    /// under LevelUnlocks.
    /// </summary>
    [Theory]
    // Free things are earned: they stand with their levels until one has them. What isn't sold any more is for those who have it.
    [InlineData(Hats, false, 5, 7, 2, 1, 3)]
    [InlineData(Hats, true, 5, 7)]
    [InlineData(LevelUnlocks, false, 5, 4)]
    // What is recommended nobody has yet, whatever he looks through.
    [InlineData(Featured, false, 3)]
    [InlineData(Featured, true, 3)]
    [InlineData(Bundles, false, 2, 3)]
    [InlineData(Particles, false)]
    public void Each_thing_lies_where_one_looks_for_it(AccessoryCategoryClient tab, bool onlyOwned, params int[] things) =>
        Assert.Equal(things, AccessoryShelves.Of(catalogue, tab, onlyOwned).Select(accessory => accessory.Id));

    [Fact]
    public void Tabs_are_there_while_something_lies_under_them()
    {
        Assert.Equal([Hats, Particles, BackAccessories, Bundles, Featured, LevelUnlocks], AccessoryShelves.TabsOf(catalogue,
            onlyOwned: false));
        // An empty catalogue loses just Bundles and Featured; the other tabs stay even with
        // nothing in them.
        Assert.Equal([Hats, Particles, BackAccessories, LevelUnlocks], AccessoryShelves.TabsOf(new(), onlyOwned: false));
        Assert.Equal([Hats, Particles, BackAccessories, Bundles, Featured], AccessoryShelves.TabsOf(catalogue, onlyOwned: true));
    }

    /// <summary>
    /// From 48 hours the whole days are counted plus one, hence 3; below that hours run past 24,
    /// and negative time shows as zero.
    /// </summary>
    [Fact]
    public void Time_that_is_left_is_told_in_days_from_two_days_on() =>
        Assert.Equal(["3 DAYS", "47:59:59", "01:02:05", "00:00:00"],
            new[] { TimeSpan.FromHours(48), new(1, 23, 59, 59), new(1, 2, 5), TimeSpan.FromSeconds(-1) }.Select(TimeLeft.Write));
}
