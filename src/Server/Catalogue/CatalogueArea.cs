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

    /// <summary>
    /// Those that cost something and were built with here, whoever has paid: what stands there may be shaped by everybody.
    /// </summary>
    readonly HashSet<int> present = [];

    /// <summary>The same within one model: what only figures show, or what is tried out, counts nowhere else.</summary>
    readonly HashSet<(int Model, int Material)> presentWithin = [];

    public override void Register(OperationTable operations) => Room.Get<PurchaseArea>().Sell(QBProductType.MaterialUnlock, OfferMaterial);

    public override void SendLists(Player joiner)
    {
        joiner.Send(new MaterialsListed(Materials.Describe(UnlockedBy(joiner))));
        joiner.Send(new PlanetOwnershipTypesListed(ownerships));
        joiner.Send(new ItemCategoriesListed(itemCategories));
    }

    /// <summary>What is changed stays possible: whoever has pushed a cube in may pull it out again.</summary>
    /// <exception cref="Refusal">Some cubes are of a material that the builder would have to buy.</exception>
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
            throw new Refusal($"Hasn't bought material {material}");
        present.Add(material);
    }

    /// <summary>Whether something that belongs to the world shows one of these.</summary>
    bool Stays(HashSet<Prototype> models) => models.Count > 0
        && World.Objects.Any(thing => World.PrototypeOf(thing) is { } model && models.Contains(model) && !World.IsTemporary(thing));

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
