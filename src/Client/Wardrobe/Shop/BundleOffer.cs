/*
 * Prices the catalogue's bundle by the parts that the player still lacks, and sells it. Show has
 * to run first, since it sets the bundle, the missing parts and the price that the purchase relies
 * on. Purchase then asks through the shop above and hands Pay to that question.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;

namespace Pavuro.Client.Wardrobe;

/// <summary>What the bundle costs for somebody who may have a part of it already.</summary>
public sealed class BundleOffer : Component
{
    AccessoryBundle bundle = null!;
    AccessoryData[] missing = [];
    int cost, price;

    // The template names these.

    public Text Name { get; set; } = null!;

    public Text Discount { get; set; } = null!;

    public TimeLeft TimeLeft { get; set; } = null!;

    public BuyButton Buy { get; set; } = null!;

    public BoughtThings BoughtTemplate { get; set; } = null!;

    public void Show(AccessoryCatalogue catalogue)
    {
        bundle = catalogue.Bundle;
        missing = [.. AccessoryShelves.BundleOf(catalogue).Where(accessory => !accessory.IsOwned)];
        // Full costs, without the parts' own discounts: of parts for 100 and 200 with the first
        // one owned, 200 remains, and a saving of 50 makes the price 150.
        cost = missing.Sum(accessory => accessory.Cost);
        price = cost - WearPrices.Saving(cost, bundle.Discount);
        Name.Value = TM._(bundle.Name);
        Discount.Value = $"-{bundle.Discount}%";
        // Hidden along with its parent when the level is too low, as the button then leaves out
        // the discount too.
        Discount.Object.Parent!.SetActive(bundle.Discount > 0 && !LevelLock.IsTooHigh(bundle.Level));
        TimeLeft.Show(bundle.TimeLimit);
        Buy.Show(cost, bundle.Discount, bundle.Level);
    }

    public void Purchase()
    {
        var shop = FindAbove<AccessoryShop>()!;
        if (Buy.CanPay(price, bundle.Level, (text, canBuyGold) => shop.Ask(TM._("Not enough gold"), text,
            canBuyGold ? TM._("Get gold") : null, BrowserCommGotoRequests.GotoPurchaseGold)))
            shop.Ask(TM._(bundle.Name), BuyButton.QuestionOf(price), BuyButton.VerbOf(price), Pay)
                .Offer(cost, bundle.Discount, bundle.TimeLimit);
    }

    void Pay()
    {
        // Held in locals, because another Show could replace the fields before the purchase is
        // answered.
        var (number, bought) = (bundle.Id, missing);
        GoldPurchase.Start(this, price, requests => requests.PurchaseAvatarAccessoryBundle(number), () =>
        {
            // Done even if this component is gone by then; only the window below needs it.
            foreach (var accessory in bought)
                accessory.IsOwned = true;
            if (!IsGone)
                BoughtThings.Show(this, BoughtTemplate, bought,
                    () => FindAbove<AccessoryShop>()!.SelectTab((int)AccessoryCategoryClient.Hats));
        });
    }
}
