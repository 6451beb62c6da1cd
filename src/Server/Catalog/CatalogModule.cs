using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Sends the lists that every client needs before it can build the world.</summary>
sealed class CatalogModule(Room room) : RoomModule(room)
{
    static readonly OrderedDictionary<int, string> ownerships = new()
    {
        { (int)PlanetOwnershipType.Editor, nameof(PlanetOwnershipType.Editor) },
        { (int)PlanetOwnershipType.Owner, nameof(PlanetOwnershipType.Owner) },
    };

    static readonly OrderedDictionary<int, string> itemCategories =
        new(Enum.GetValues<InventoryCategoryType>().Select(category => KeyValuePair.Create((int)category, category.ToString())));

    /// <summary>
    /// Materials that cost something and have been used in this world. Everybody can build with them here, no matter which player has paid.
    /// </summary>
    readonly HashSet<int> present = [];

    /// <summary>The same for single models. Materials that only avatars or previews show don't count for other models.</summary>
    readonly HashSet<(int Model, int Material)> presentWithin = [];

    public override void Register(OperationTable operations) =>
        Room.Get<PurchaseModule>().Sell(QBProductType.MaterialUnlock, OfferMaterial);

    public override void SendLists(Player joiner)
    {
        joiner.Send(new MaterialsListed(Materials.Describe(UnlockedBy(joiner))));
        joiner.Send(new PlanetOwnershipTypesListed(ownerships));
        joiner.Send(new ItemCategoriesListed(itemCategories));
    }

    /// <summary>
    /// Checks the materials of a change. Materials of the model itself are allowed: after pushing a cube in, a builder can pull it out
    /// again.
    /// </summary>
    /// <exception cref="RejectedException">The builder would have to buy a material.</exception>
    public void CheckMaterials(Player builder, Prototype model, List<CubeDelta> deltas)
    {
        foreach (var delta in deltas)
            if (model[delta.Position] is { IsEmpty: false } before)
                for (var face = Face.Top; face <= Face.Right; face++)
                    if (Materials.PriceOf(before[face]) > 0 && presentWithin.Add((model.Id, before[face])) && Stays([model]))
                        present.Add(before[face]);
        foreach (var delta in deltas)
            for (var face = Face.Top; delta.HasCube && face <= Face.Right; face++)
                if (!presentWithin.Contains((model.Id, delta.Cube[face])))
                    CheckMaterial(builder, delta.Cube[face]);
    }

    /// <inheritdoc cref="CheckMaterials"/>
    public void CheckMaterial(Player builder, int material)
    {
        if (Materials.PriceOf(material) == 0 || present.Contains(material))
            return;
        if (!Membership.Grants(builder, SubscriptionBenefit.FreeBuildingMaterials)
            && !UnlockedBy(builder).Contains(material.ToString())
            && !Stays([.. World.Prototypes.Values.Where(model => model.HasMaterial(other => other == material))]))
            throw new RejectedException($"The player hasn't bought material {material}");
        present.Add(material);
    }

    /// <summary>Whether a permanent object of the world shows one of these models.</summary>
    bool Stays(HashSet<Prototype> models) => models.Count > 0
        && World.Objects.Any(thing => World.PrototypeOf(thing) is { } model && models.Contains(model) && !World.IsTemporary(thing));

    Offer OfferMaterial(Player buyer, Product request)
    {
        if (request.Material is not { } material || material < 0 || material >= Materials.Count)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        if (Materials.PriceOf(material) == 0 || UnlockedBy(buyer).Contains(material.ToString()))
            throw new PurchaseRejectedException(QBPurchaseReturnCode.AlreadyPurchased);
        return new(material.ToString(), Materials.PriceOf(material), () => null);
    }

    HashSet<string> UnlockedBy(Player player) => Room.Server.Get<PurchaseStore>().OwnedBy(player.Profile, QBProductType.MaterialUnlock);
}
