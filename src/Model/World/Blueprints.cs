namespace Pavuro.Model;

/// <summary>Groups that name their members by the part each plays.</summary>
public static class Blueprints
{
    const string DataKey = nameof(BlueprintData);
    const string KindKey = nameof(BlueprintData.ClientSideType);
    const string ChildrenKey = nameof(BlueprintData.ChildrenMap);

    /// <summary>What such a group is; none for what the data doesn't say.</summary>
    public static BlueprintType KindOf(DataDictionary? data) =>
        Value(data, KindKey) is byte kind ? (BlueprintType)kind : BlueprintType.None;

    /// <summary>What the group knows of itself as a whole.</summary>
    public static DataDictionary? Settings(DataDictionary? data) => data?.GetValueOrDefault(DataKey) as DataDictionary;

    /// <summary>From each part's name to the id of the member that plays it; none for what is no such group.</summary>
    public static DataDictionary? Children(DataDictionary? data) => Value(data, ChildrenKey) as DataDictionary;

    /// <summary>Whether two states of a group's data mean the same kind of thing with the same members.</summary>
    public static bool HaveSameParts(DataDictionary a, DataDictionary b) => Equals(Value(a, KindKey), Value(b, KindKey))
        && (Children(a) ?? []).SequenceEqual(Children(b) ?? []);

    /// <summary>Lets the copies of the members play the parts in a copied group.</summary>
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
