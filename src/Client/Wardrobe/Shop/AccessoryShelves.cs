namespace Pavuro.Client.Wardrobe;

/// <summary>What lies under which tab of the shop, and in which order.</summary>
public static class AccessoryShelves
{
    static readonly AccessoryCategoryClient[] categories =
        [AccessoryCategoryClient.Hats, AccessoryCategoryClient.Particles, AccessoryCategoryClient.BackAccessories];

    /// <summary>The tabs that there are now.</summary>
    /// <param name="onlyOwned">The player looks through what he has.</param>
    public static IEnumerable<AccessoryCategoryClient> TabsOf(AccessoryCatalogue catalogue, bool onlyOwned)
    {
        var special = new[] { AccessoryCategoryClient.Bundles, AccessoryCategoryClient.Featured }.Where(
            tab => Of(catalogue, tab).Count > 0);
        return onlyOwned ? [.. categories, .. special] : [.. categories, .. special, AccessoryCategoryClient.LevelUnlocks];
    }

    /// <summary>Nothing lies there that the player has, whatever else he looks through.</summary>
    public static bool IsForSaleOnly(AccessoryCategoryClient tab) =>
        tab is AccessoryCategoryClient.Bundles or AccessoryCategoryClient.Featured;

    /// <summary>Under which tab something lies until it is bought, whatever else lists it.</summary>
    public static AccessoryCategoryClient HomeOf(AccessoryData accessory) =>
        accessory is { Level: > 0, IsFree: true } ? AccessoryCategoryClient.LevelUnlocks : (AccessoryCategoryClient)accessory.Category;

    public static List<AccessoryData> Of(AccessoryCatalogue catalogue, AccessoryCategoryClient tab, bool onlyOwned = false)
    {
        onlyOwned &= !IsForSaleOnly(tab);
        var all = catalogue.Accessories.Values.Where(accessory => accessory.IsOwned || !onlyOwned && accessory.IsOnSale);
        return tab switch
        {
            AccessoryCategoryClient.LevelUnlocks =>
                [.. all.Where(accessory => accessory is { Level: > 0, IsFree: true }).OrderBy(accessory => accessory.Level)],
            AccessoryCategoryClient.Featured => ByPrice(all.Where(accessory => accessory is { IsFeatured: true, IsOwned: false })),
            AccessoryCategoryClient.Bundles => ByPrice(BundleOf(catalogue).Where(accessory => !accessory.IsOwned)),
            // What is free is earned: it stands with its level until then.
            _ => ByPrice(all.Where(accessory => (int)accessory.Category == (int)tab && (accessory.IsOwned || !accessory.IsFree))),
        };
    }

    /// <summary>All that belongs to the bundle on offer.</summary>
    public static IEnumerable<AccessoryData> BundleOf(AccessoryCatalogue catalogue) =>
        catalogue.Bundle.Items.Select(item =>
            catalogue.Accessories.Values.FirstOrDefault(accessory => accessory.MetaDataId == item.MetaDataId)).OfType<AccessoryData>();

    static List<AccessoryData> ByPrice(IEnumerable<AccessoryData> accessories) =>
        [.. accessories.OrderBy(accessory => accessory.DiscountedPrice)];
}
