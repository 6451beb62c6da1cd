namespace Pavuro.Client.AvatarEditor;

/// <summary>The accessories on each tab of the shop, in order.</summary>
public static class AccessoryCategories
{
    static readonly AccessoryCategoryClient[] categories =
        [AccessoryCategoryClient.Hats, AccessoryCategoryClient.Particles, AccessoryCategoryClient.BackAccessories];

    /// <summary>The tabs that are currently available.</summary>
    /// <param name="onlyOwned">Whether only the player's own accessories are listed.</param>
    public static IEnumerable<AccessoryCategoryClient> TabsOf(AccessoryCatalog catalog, bool onlyOwned)
    {
        var special = new[] { AccessoryCategoryClient.Bundles, AccessoryCategoryClient.Featured }.Where(
            tab => Of(catalog, tab).Count > 0);
        return onlyOwned ? [.. categories, .. special] : [.. categories, .. special, AccessoryCategoryClient.LevelUnlocks];
    }

    /// <summary>Whether the tab never contains accessories that the player owns.</summary>
    public static bool IsForSaleOnly(AccessoryCategoryClient tab) =>
        tab is AccessoryCategoryClient.Bundles or AccessoryCategoryClient.Featured;

    /// <summary>The tab to which an accessory belongs until it is bought, even if others also list it.</summary>
    public static AccessoryCategoryClient HomeOf(AccessoryData accessory) =>
        accessory is { Level: > 0, IsFree: true } ? AccessoryCategoryClient.LevelUnlocks : (AccessoryCategoryClient)accessory.Category;

    public static List<AccessoryData> Of(AccessoryCatalog catalog, AccessoryCategoryClient tab, bool onlyOwned = false)
    {
        onlyOwned &= !IsForSaleOnly(tab);
        var all = catalog.Accessories.Values.Where(accessory => accessory.IsOwned || !onlyOwned && accessory.IsOnSale);
        return tab switch
        {
            AccessoryCategoryClient.LevelUnlocks =>
                [.. all.Where(accessory => accessory is { Level: > 0, IsFree: true }).OrderBy(accessory => accessory.Level)],
            AccessoryCategoryClient.Featured => ByPrice(all.Where(accessory => accessory is { IsFeatured: true, IsOwned: false })),
            AccessoryCategoryClient.Bundles => ByPrice(BundleOf(catalog).Where(accessory => !accessory.IsOwned)),
            // Free accessories are earned, so they are only listed by level until then.
            _ => ByPrice(all.Where(accessory => (int)accessory.Category == (int)tab && (accessory.IsOwned || !accessory.IsFree))),
        };
    }

    /// <summary>All accessories in the current bundle.</summary>
    public static IEnumerable<AccessoryData> BundleOf(AccessoryCatalog catalog) =>
        catalog.Bundle.Items.Select(item =>
            catalog.Accessories.Values.FirstOrDefault(accessory => accessory.MetaDataId == item.MetaDataId)).OfType<AccessoryData>();

    static List<AccessoryData> ByPrice(IEnumerable<AccessoryData> accessories) =>
        [.. accessories.OrderBy(accessory => accessory.DiscountedPrice)];
}
