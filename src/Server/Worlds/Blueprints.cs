/*
 * Builds and updates the nested data of such groups: BlueprintData holds the kind and a
 * ChildrenMap from part names to the members' numbers.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Groups that name their members by the part each plays.</summary>
public static class Blueprints
{
    const string DataKey = "BlueprintData";
    const string KindKey = "ClientSideType";
    const string ChildrenKey = "ChildrenMap";

    public static DataDictionary Data(byte kind, DataDictionary children) =>
        new() { { DataKey, new DataDictionary { { KindKey, kind }, { ChildrenKey, children } } } };

    /// <summary>After its members got new numbers.</summary>
    public static void Renumber(DataDictionary data, IReadOnlyDictionary<int, int> numbers)
    {
        if ((data.GetValueOrDefault(DataKey) as DataDictionary)?.GetValueOrDefault(ChildrenKey) is not DataDictionary children)
            return;
        // If numbers maps 17 to 40, a part with 17 gets 40. Numbers that aren't in it stay. The
        // keys are copied first, because the loop writes to the same dictionary.
        foreach (string part in children.Keys.ToArray())
            if (children[part] is int old && numbers.TryGetValue(old, out int number))
                children[part] = number;
    }
}
