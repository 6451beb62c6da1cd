using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The lists that every client needs before it can build the world.</summary>
sealed class CatalogueArea(Room room) : Area(room)
{
    static readonly OrderedDictionary<int, object> ownerships = new()
    {
        { (int)PlanetOwnershipType.Editor, nameof(PlanetOwnershipType.Editor) },
        { (int)PlanetOwnershipType.Owner, nameof(PlanetOwnershipType.Owner) },
    };

    static readonly OrderedDictionary<int, object> itemCategories = new()
    {
        { 1, "CubeModels" }, { 5, "PremiumModels" }, { 6, "Logic" }, { 7, "Pickups" }, { 8, "Blueprints" }, { 10, "AdvancedLogic" },
    };

    public override void Register(OperationTable operations) => Room.Get<PurchaseArea>().Sell(QBProductType.MaterialUnlock, OfferMaterial);

    public override void SendLists(Player joiner)
    {
        joiner.Send(QBEventCodes.RequestMaterials, new() { { Param.Materials, Materials.Describe(UnlockedBy(joiner)) } });
        joiner.Send(QBEventCodes.GetPlanetOwnershipTypes, new() { { Param.Names, ownerships } });
        joiner.Send(QBEventCodes.GetItemCategories, new() { { Param.Names, itemCategories } });
        joiner.Send(QBEventCodes.GetBuiltInItemBusinessData, new() { { Param.BuiltInItems, new OrderedDictionary<int, object>() } });
    }

    Offer OfferMaterial(Player buyer, ParameterTable wish)
    {
        int material = wish.Get<int>(Param.Material);
        if (material < 0 || material >= Materials.Count)
            throw new PurchaseRefusal(QBPurchaseReturnCode.ProductSubtypeNotSold);
        if (Materials.PriceOf(material) == 0 || UnlockedBy(buyer).Contains(material.ToString()))
            throw new PurchaseRefusal(QBPurchaseReturnCode.AlreadyPurchased);
        return new(material.ToString(), Materials.PriceOf(material), () => null);
    }

    HashSet<string> UnlockedBy(Player player) => Room.Server.Purchases.OwnedBy(player.Profile, QBProductType.MaterialUnlock);
}
