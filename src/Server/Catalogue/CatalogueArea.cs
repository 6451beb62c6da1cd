using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The lists that every client needs before it can build the world.</summary>
sealed class CatalogueArea(Room room) : Area(room)
{
    static readonly OrderedDictionary<int, object> ownerships = new()
    {
        { (int)PlanetOwnership.Editor, nameof(PlanetOwnership.Editor) },
        { (int)PlanetOwnership.Owner, nameof(PlanetOwnership.Owner) },
    };

    static readonly OrderedDictionary<int, object> itemCategories = new()
    {
        { 1, "CubeModels" }, { 5, "PremiumModels" }, { 6, "Logic" }, { 7, "Pickups" }, { 8, "Blueprints" }, { 10, "AdvancedLogic" },
    };

    public override void SendLists(Player joiner)
    {
        joiner.Send(QBEventCodes.RequestMaterials, new() { { 93, Materials.Describe() } });
        joiner.Send(QBEventCodes.GetPlanetOwnershipTypes, new() { { 1, ownerships } });
        joiner.Send(QBEventCodes.GetItemCategories, new() { { 1, itemCategories } });
        joiner.Send(QBEventCodes.GetBuiltInItemBusinessData, new() { { 131, new OrderedDictionary<int, object>() } });
    }
}
