namespace Pavuro.Client.Inventory;

/// <summary>The server's numbers for kinds of items.</summary>
public sealed class ItemCategories(IReadOnlyDictionary<string, int> idByName)
{
    readonly Dictionary<int, string> nameById = idByName.ToDictionary(category => category.Value, category => category.Key);

    public int GetId(string name) => idByName[name];

    public string GetName(int id) => nameById[id];
}

/// <summary>The kinds of things that builders have and buy.</summary>
public enum InventoryCategoryType
{
    CubeModels = 1,
    PremiumModels = 5,
    Logic = 6,
    Pickups = 7,
    Blueprints = 8,
    AdvancedLogic = 10,
}
