/*
 * Translates between category names and ids in both directions; ids must be unique, and an unknown
 * name or id throws.
 */
namespace Pavuro.Client.Inventory;

/// <summary>The server's numbers for kinds of items.</summary>
public sealed class ItemCategories(IReadOnlyDictionary<string, int> idByName)
{
    readonly Dictionary<int, string> nameById = idByName.ToDictionary(category => category.Value, category => category.Key);

    public int GetId(string name) => idByName[name];

    public string GetName(int id) => nameById[id];
}
