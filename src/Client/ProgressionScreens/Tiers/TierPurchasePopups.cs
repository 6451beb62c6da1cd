using Pavuro.Client.Inventory;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Asks for confirmation before a tier is bought.</summary>
public sealed class TierPurchasePopup : TierQuestion;

/// <summary>Shown if the player doesn't have enough gold for a tier. Once they have, they can buy it here.</summary>
public sealed class TierPurchaseNotEnoughGoldErrorPopup : TierQuestion;

public abstract class TierQuestion : Component
{
    public required TierEmblem Emblem { get; set; }

    public required PurchaseWindow Window { get; set; }

    public void Initialize(GamePassTier tier, Func<int> price, Action onPurchaseSuccessful)
    {
        Emblem.Show(tier);
        Window.Offer(new(TM.GetTextWithValues("Game Tier {0}", (int)tier), TM._("Each crystal makes it cheaper."), price, Purchase));

        void Purchase() => Window.Pay(new(QBProductType.GamePassTier, new(Choice: (int)tier)), paid =>
        {
            StatsWrapper.Count("Purchase.Tier", 1);
            StatsWrapper.Count($"Purchase.Tier.{tier}", 1);
            StatsWrapper.Count("Purchase.Tier.GoldSpent", paid);
            onPurchaseSuccessful();
        });
    }
}
