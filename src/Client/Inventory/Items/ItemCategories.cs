namespace Pavuro.Client.Inventory;

/// <summary>The server's numbers for kinds of items.</summary>
public sealed class ItemCategories(IReadOnlyDictionary<string, int> idByName)
{
    /// <summary>The names of the tabs, in their order.</summary>
    public static readonly OrderedDictionary<InventoryCategoryType, string> Titles = new()
    {
        { InventoryCategoryType.CubeModels, TM.N_("Cube\nModels") }, { InventoryCategoryType.PremiumModels, TM.N_("Premium\nModels") },
        { InventoryCategoryType.Pickups, TM.N_("Pickups") }, { InventoryCategoryType.Blueprints, TM.N_("Blueprints") },
        { InventoryCategoryType.Logic, TM.N_("Logic") }, { InventoryCategoryType.AdvancedLogic, TM.N_("Advanced\nLogic") },
    };

    readonly Dictionary<int, string> nameById = idByName.ToDictionary(category => category.Value, category => category.Key);

    public string GetName(int id) => nameById[id];
}
