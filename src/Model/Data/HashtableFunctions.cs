namespace Pavuro.Model;

public static class HashtableFunctions
{
    /// <summary>A copy that shares no array and no inner dictionary.</summary>
    public static DataDictionary DeepCopyHashTable(DataDictionary from) => DeepCopyHashTable(from, new(from.Count));

    /// <summary>Copies every entry into a dictionary that must not hold its key yet, and returns that dictionary.</summary>
    public static DataDictionary DeepCopyHashTable(DataDictionary from, DataDictionary to)
    {
        foreach (var (key, value) in from)
            to.Add(key, DeepCopy(value));
        return to;
    }

    static object? DeepCopy(object? value) => value switch
    {
        DataDictionary inner => DeepCopyHashTable(inner),
        string => value,
        float[] or int[] or byte[] or bool[] or long[] => ((Array)value).Clone(),
        Dictionary<int, byte> set => new Dictionary<int, byte>(set),
        not null when value.GetType().IsPrimitive => value,
        _ => throw new ArgumentException($"Type not handled in deepcopy hash table types {value?.GetType().Name}"),
    };
}
