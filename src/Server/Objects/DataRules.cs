using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What may stand in an object's data. Everything else would break the world that the next joiner gets.</summary>
static class DataRules
{
    const int LongestName = 200;
    const int Deepest = 8;

    // The most that one object may hold, and all of a world together: every joiner gets it.
    const int Largest = 100_000;
    const int LargestOfWorld = 20_000_000;

    /// <summary>The data after a change by a client.</summary>
    public static DataDictionary Merge(ObjectKind kind, DataDictionary data, DataDictionary change)
    {
        foreach (var (name, value) in Check(change).Concat(Blueprints.Settings(change) ?? []))
            if (kind.FindSetting(name)?.Allows(value) == false)
                throw new Refusal($"{name} can't be {value}");
        // On a copy, for an entry of another type ends it half-way.
        var merged = HashtableFunctions.DeepCopyHashTable(data);
        CommonUtils.PartialUpdateHashtable(merged, HashtableFunctions.DeepCopyHashTable(change));
        CheckReferences(data, merged);
        SettingsRules.Check(data, change, merged);
        return Check(merged);
    }

    /// <summary>The data without what a client wants to have removed.</summary>
    public static DataDictionary Remove(DataDictionary data, DataDictionary names)
    {
        var rest = HashtableFunctions.DeepCopyHashTable(data);
        CommonUtils.PartialRemoveFromHashtable(rest, Check(names));
        CheckReferences(data, rest);
        return rest;
    }

    public static DataDictionary Check(DataDictionary data)
    {
        Check(data, 0);
        return SizeOf(data) <= Largest ? data : throw new Refusal("Too much data");
    }

    public static void CheckRoom(World world, long more)
    {
        if (more > 0 && world.DataSize + more > LargestOfWorld)
            throw new Refusal("The world holds too much data");
    }

    /// <summary>How much data it is, in bytes, roughly.</summary>
    public static int SizeOf(DataDictionary? data) => data?.Sum(entry => entry.Key.Length + entry.Value switch
    {
        string text => text.Length,
        float[] numbers => numbers.Length * 4,
        Array numbers => numbers.Length * 8,
        DataDictionary inner => 8 + SizeOf(inner),
        _ => 8,
    }) ?? 0;

    static void Check(DataDictionary data, int depth)
    {
        if (depth > Deepest)
            throw new Refusal("Data within data within data");
        foreach (var (key, value) in data)
        {
            if (key.Length > LongestName)
                throw new Refusal("Too long a name");
            if (value is DataDictionary inner)
                Check(inner, depth + 1);
            else if (value is not (int or bool or byte or long or string or int[] or bool[] or long[])
                && !(value is float number && float.IsFinite(number)) && !(value is float[] numbers && numbers.All(float.IsFinite)))
                throw new Refusal($"{key}: {value} can't be data");
        }
    }

    // Which cubes an object shows and which of its members plays what part is told by other messages, and counted upon.
    static void CheckReferences(DataDictionary before, DataDictionary after)
    {
        if (!Equals(before.GetValueOrDefault(QBPrototype.IdKey), after.GetValueOrDefault(QBPrototype.IdKey))
            || !Blueprints.HaveSameParts(before, after))
            throw new Refusal("Not for clients to change");
    }
}
