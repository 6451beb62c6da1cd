using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The lists that every client needs before it can build the world.</summary>
sealed class CatalogueArea(Room room) : Area(room)
{
    static readonly OrderedDictionary<int, string> ownerships = new()
    {
        { (int)PlanetOwnershipType.Editor, nameof(PlanetOwnershipType.Editor) },
        { (int)PlanetOwnershipType.Owner, nameof(PlanetOwnershipType.Owner) },
    };

    static readonly OrderedDictionary<int, string> itemCategories =
        new(Enum.GetValues<InventoryCategoryType>().Select(category => KeyValuePair.Create((int)category, category.ToString())));

    public override void Register(OperationTable operations) => Room.Get<PurchaseArea>().Sell(QBProductType.MaterialUnlock, OfferMaterial);

    public override void SendLists(Player joiner)
    {
        joiner.Send(new MaterialsListed(Materials.Describe(UnlockedBy(joiner))));
        joiner.Send(new PlanetOwnershipTypesListed(ownerships));
        joiner.Send(new ItemCategoriesListed(itemCategories));
    }

    Offer OfferMaterial(Player buyer, Product wish)
    {
        if (wish.Material is not { } material || material < 0 || material >= Materials.Count)
            throw new PurchaseRefusal(QBPurchaseReturnCode.ProductSubtypeNotSold);
        if (Materials.PriceOf(material) == 0 || UnlockedBy(buyer).Contains(material.ToString()))
            throw new PurchaseRefusal(QBPurchaseReturnCode.AlreadyPurchased);
        return new(material.ToString(), Materials.PriceOf(material), () => null);
    }

    HashSet<string> UnlockedBy(Player player) => Room.Server.Get<PurchaseStore>().OwnedBy(player.Profile, QBProductType.MaterialUnlock);
}
