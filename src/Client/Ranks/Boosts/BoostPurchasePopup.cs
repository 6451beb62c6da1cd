/*
 * Shows a boost with its price and buys it for gold once the player agrees. Initialize must run
 * before Purchase, which takes the boost and price from it. The callback handed to GoldPurchase
 * counts the sale and activates the boost.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Asks whether the player really wants to pay for a boost, and buys it.</summary>
public sealed class BoostPurchasePopup : PopElement
{
    Boost boost = null!;
    int price;

    // The template names these.

    public Text? Header { get; set; }

    public Text? Description { get; set; }

    public Text? Price { get; set; }

    public BoostPicture? Picture { get; set; }

    public void Initialize(Boost boost, int price)
    {
        (this.boost, this.price) = (boost, price);
        (Header!.Value, Description!.Value, Price!.Value) = (boost.EditTitle, boost.Description, $"{price}");
        Picture!.Show(boost.Type);
    }

    public void Purchase()
    {
        // Copied so that the callback doesn't depend on the window, which may be closed by then.
        var (bought, paid, boosts) = (boost.Type, price, QBGameControllerBase.LocalPlayer.BoostController);
        GoldPurchase.Start(this, paid, requests => requests.PurchaseGameBooster(boost.BoostKey), () =>
        {
            StatsWrapper.Count($"Purchase.Booster.{bought}", 1);
            // Adds the price rather than one, so a boost for 50 gold adds 50.
            StatsWrapper.Count("Purchase.Booster.GoldSpent", paid);
            // An advertisement may have been quicker.
            if (!boosts.IsBoostActive(bought))
                boosts.ActivateBoost(bought);
        });
        Pop();
    }
}
