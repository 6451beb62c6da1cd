using Pavuro.Client.Inventory;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Asks for confirmation before one or several accessories are bought, and shows them on the player's avatar.</summary>
public sealed class AccessoryPurchase : Component
{
    /// <summary>The distance between the previews of a bundle.</summary>
    const float Gap = 8;

    AccessoryData[] things = [];
    AccessoryShop shop = null!;

    public required PurchaseWindow Window { get; set; }

    /// <summary>The parent of the previews.</summary>
    public required SceneObject Things { get; set; }

    /// <summary>Has a <see cref="RarityBackground"/> and a <see cref="OutfitPreviewer"/>.</summary>
    public required SceneObject CardTemplate { get; set; }

    public required TimeLeft TimeLeft { get; set; }

    public required PurchasedItemsPopup BoughtTemplate { get; set; }

    internal void Initialize(AccessoryShop shop, AccessoryData[] things, AccessoryTimelimit limit, Sale sale)
    {
        (this.shop, this.things) = (shop, things);
        float width = (CardTemplate.Rect.Width - Gap * (things.Length - 1)) / things.Length;
        foreach (var thing in things)
        {
            var card = CardTemplate.Copy(Things);
            card.Rect.Width = width;
            card.Get<RarityBackground>()!.Show(thing);
            var previewer = card.GetBelow<OutfitPreviewer>()!;
            ShopItemCell.ShowOn(previewer, thing, shop.Body);
            previewer.IsTurning = true;
        }
        TimeLeft.Show(limit);
        Window.Offer(sale with { BoughtElsewhere = SetToOwned });
    }

    /// <summary>Used as <see cref="Sale.Pay"/>.</summary>
    /// <param name="whenSeen">Called when the player has seen the bought accessories.</param>
    internal void Pay(PurchaseProduct request, Action whenSeen)
    {
        var (shop, things, bought) = (this.shop, this.things, BoughtTemplate);
        Window.Pay(request, _ =>
        {
            SetToOwned();
            if (!shop.IsDestroyed)
                PurchasedItemsPopup.Show(shop, bought, things, whenSeen);
        });
    }

    void SetToOwned()
    {
        foreach (var thing in things)
            thing.IsOwned = true;
    }
}
