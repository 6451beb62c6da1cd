namespace Pavuro.Model;

/// <summary>Groups that name their members by the part each plays.</summary>
public static class Blueprints
{
    const string DataKey = nameof(BlueprintData);
    const string KindKey = nameof(BlueprintData.ClientSideType);
    const string ChildrenKey = nameof(BlueprintData.ChildrenMap);

    /// <summary>The data of a new one.</summary>
    /// <param name="parts">From the name of each part to the member that plays it.</param>
    /// <param name="settings">Those that aren't as usual.</param>
    public static DataDictionary Data(BlueprintType kind, DataDictionary parts, params ReadOnlySpan<(string Name, object Value)> settings)
    {
        var data = ObjectKinds.Of(kind).NewData(parts);
        foreach (var (name, value) in settings)
            ((DataDictionary)data[DataKey]!)[name] = value;
        return data;
    }

    /// <summary>What such a group is; none for what the data doesn't say.</summary>
    public static BlueprintType KindOf(DataDictionary? data) => Value(data, KindKey) is byte kind ? (BlueprintType)kind : BlueprintType.None;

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

    static object? Value(DataDictionary? data, string key) => (data?.GetValueOrDefault(DataKey) as DataDictionary)?.GetValueOrDefault(key);
}
