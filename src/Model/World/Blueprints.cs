namespace Pavuro.Model;

/// <summary>Groups that find their members by name.</summary>
public static class Blueprints
{
    const string DataKey = nameof(BlueprintData);
    const string KindKey = nameof(BlueprintData.ClientSideType);
    const string ChildrenKey = nameof(BlueprintData.ChildrenMap);

    /// <summary>The kind of such a group, or None for other data.</summary>
    public static BlueprintType KindOf(DataDictionary? data) =>
        Value(data, KindKey) is byte kind ? (BlueprintType)kind : BlueprintType.None;

    /// <summary>The settings of the group itself.</summary>
    public static DataDictionary? Settings(DataDictionary? data) => data?.GetValueOrDefault(DataKey) as DataDictionary;

    /// <summary>The ids of the members by name. Null for other objects.</summary>
    public static DataDictionary? Children(DataDictionary? data) => Value(data, ChildrenKey) as DataDictionary;

    /// <summary>Whether two versions of a group's data have the same kind and members.</summary>
    public static bool HaveSameParts(DataDictionary a, DataDictionary b) => Equals(Value(a, KindKey), Value(b, KindKey))
        && (Children(a) ?? []).SequenceEqual(Children(b) ?? []);

    /// <summary>Replaces the members' ids in a copied group with those of their copies.</summary>
    public static void Renumber(DataDictionary? data, IReadOnlyDictionary<int, int> numbers)
    {
        if (Children(data) is not { } children)
            return;
        foreach (string part in children.Keys.ToArray())
            if (children[part] is int old && numbers.TryGetValue(old, out int number))
                children[part] = number;
    }

    static object? Value(DataDictionary? data, string key) => Settings(data)?.GetValueOrDefault(key);
}
