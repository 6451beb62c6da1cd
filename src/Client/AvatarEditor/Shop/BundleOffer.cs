/*
 * Shows the current bundle with a price for its missing accessories, and passes both to a
 * confirmation when the player wants to buy. Show has to run before Purchase, which uses the
 * bundle and the list that it stored.
 */
using Pavuro.Client.Inventory;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Offers a bundle. Players only pay for the accessories that they don't own yet.</summary>
public sealed class BundleOffer : Component
{
    AccessoryBundle bundle = null!;
    AccessoryData[] missing = [];

    public required Text Name { get; set; }

    public required Text Discount { get; set; }

    public required TimeLeft TimeLeft { get; set; }

    public required BuyButton Buy { get; set; }

    /// <summary>
    /// Before the discount, which is passed on separately: missing accessories for 300 and 200 give
    /// 500.
    /// </summary>
    int Cost => missing.Sum(accessory => accessory.Cost);

    public void Show(AccessoryCatalog catalog)
    {
        bundle = catalog.Bundle;
        missing = [.. AccessoryCategories.BundleOf(catalog).Where(accessory => !accessory.IsOwned)];
        Name.Value = TM._(bundle.Name);
        Discount.Value = $"-{bundle.Discount}%";
        Discount.Object.Parent!.SetActive(bundle.Discount > 0 && !LevelLock.IsTooHigh(bundle.Level));
        TimeLeft.Show(bundle.TimeLimit);
        Buy.Show(Cost, bundle.Discount, bundle.Level);
    }

    public void Purchase()
    {
        var shop = FindAbove<AccessoryShop>()!;
        // Null for guests, whom BeginPurchase has already informed.
        if (shop.BeginPurchase().OrNull() is not { } question)
            return;
        // Copied so that the request keeps this bundle's number even if Show replaces the bundle
        // while the confirmation is open.
        int number = bundle.Id;
        question.Initialize(shop, missing, bundle.TimeLimit, new(TM._(bundle.Name), "", () => Cost, Pay)
            { Discount = bundle.Discount, Level = bundle.Level, Declined = shop.Refresh });

        void Pay() => question.Pay(new(QBProductType.AccessoryBundle, new(Number: number)),
            () => shop.SelectTab((int)AccessoryCategoryClient.Hats));
    }
}
