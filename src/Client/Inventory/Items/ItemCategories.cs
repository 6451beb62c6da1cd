namespace Pavuro.Client.Inventory;

/// <summary>Maps item categories to the server's ids.</summary>
public sealed class ItemCategories(IReadOnlyDictionary<string, int> idByName)
{
    /// <summary>The titles of the tabs, in order.</summary>
    public static readonly OrderedDictionary<InventoryCategoryType, string> Titles = new()
    {
        { InventoryCategoryType.CubeModels, TM.N_("Cube\nModels") }, { InventoryCategoryType.PremiumModels, TM.N_("Premium\nModels") },
        { InventoryCategoryType.Pickups, TM.N_("Pickups") }, { InventoryCategoryType.Blueprints, TM.N_("Blueprints") },
        { InventoryCategoryType.Logic, TM.N_("Logic") }, { InventoryCategoryType.AdvancedLogic, TM.N_("Advanced\nLogic") },
    };

    readonly Dictionary<int, string> nameById = idByName.ToDictionary(category => category.Value, category => category.Key);

    public IEnumerable<string> GetNames => idByName.Keys;

    /// <summary>Returns -1 for an unknown name.</summary>
    public int NameToID(string name)
    {
        if (idByName.TryGetValue(name, out int id))
            return id;
        Log.Error("Could not find category id");
        return -1;
    }

    /// <summary>Returns an empty string for an unknown id.</summary>
    public string IDToName(int id)
    {
        if (nameById.TryGetValue(id, out string? name))
            return name;
        Log.Error("Could not find category name");
        return "";
    }
}
