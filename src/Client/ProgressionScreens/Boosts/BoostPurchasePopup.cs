using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Buys a boost after the player has confirmed it.</summary>
public sealed class BoostPurchasePopup : Component
{
    public required BoostPicture Picture { get; set; }

    public required PurchaseWindow Window { get; set; }

    public void Initialize(Boost boost)
    {
        Picture.Show(boost.Type);
        Window.Offer(new(boost.EditTitle, boost.Description, () => BoostMenuItem.PriceOf(boost), () => Purchase(boost)));
    }

    void Purchase(Boost boost)
    {
        var boosts = QBGameControllerBase.LocalPlayer.BoostController;
        // While this window was open, an ad has ended, or an earlier purchase has arrived for which the player had stopped waiting.
        if (boosts.IsBoostActive(boost.Type))
        {
            Window.Refuse(QBPurchaseReturnCode.AlreadyPurchased);
            return;
        }
        Window.Pay(new(QBProductType.GameBooster, new(Choice: boost.BoostKey)), paid =>
        {
            StatsWrapper.Count($"Purchase.Booster.{boost.Type}", 1);
            StatsWrapper.Count("Purchase.Booster.GoldSpent", paid);
            // The player may already have received it for an ad.
            if (!boosts.IsBoostActive(boost.Type))
                boosts.ActivateBoost(boost.Type);
        });
    }
}
