using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Asks once more before a tier is paid for.</summary>
public sealed class TierPurchasePopup : Component
{
    GamePassTier tier;
    int price;
    Action onPurchaseSuccessful = null!;

    // The template names these.

    public TierEmblem? Emblem { get; set; }

    public Text? TierText { get; set; }

    public Text? PriceText { get; set; }

    public void Initialize(GamePassTier tier, int price, Action onPurchaseSuccessful)
    {
        (this.tier, this.price, this.onPurchaseSuccessful) = (tier, price, onPurchaseSuccessful);
        Emblem!.Show(tier);
        TierText!.Value = TM.GetTextWithValues("Buy Tier {0}?", (int)tier);
        PriceText!.Value = $"{price}";
    }

    public void Purchase() => Purchase(this, tier, price, onPurchaseSuccessful);

    /// <summary>The server says no or yes; either way the window in which it was asked for has done its part.</summary>
    internal static void Purchase(Component place, GamePassTier tier, int price, Action bought)
    {
        GoldPurchase.Start(place, price, requests => requests.PurchaseTier(tier), () =>
        {
            StatsWrapper.Count("Purchase.Tier", 1);
            StatsWrapper.Count($"Purchase.Tier.{tier}", 1);
            StatsWrapper.Count("Purchase.Tier.GoldSpent", price);
            bought();
        });
        place.FindAbove<IUIStack>()?.Close(place.Object);
    }
}

/// <summary>The player has too little gold for a tier.</summary>
public sealed class TierPurchaseNotEnoughGoldErrorPopup : Component
{
    // The template names these.

    public TierEmblem? Emblem { get; set; }

    /// <summary>Says how much he lacks.</summary>
    public Text? LackText { get; set; }

    /// <summary>Only where gold is to be had.</summary>
    public SceneObject? GoldButton { get; set; }

    public void Initialize(GamePassTier tier, int lack)
    {
        Emblem!.Show(tier);
        LackText!.Value = TM.GetTextWithValues("You need {0} more gold for Tier {1}. Each crystal makes it cheaper.", lack, (int)tier);
        GoldButton!.SetActive(QBGameControllerBase.GameSessionData is { purchaseGoldURL.Length: > 0 });
    }

    public void GetGold()
    {
        BrowserCommGotoRequests.GotoPurchaseGold();
        FindAbove<IUIStack>()?.Close(Object);
    }
}
