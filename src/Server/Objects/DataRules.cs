using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What may stand in an object's data. Everything else would break the world that the next joiner gets.</summary>
static class DataRules
{
    const int LongestName = 200;
    const int Deepest = 8;

    // In bytes, roughly: the most that one object may hold.
    const int Largest = 100_000;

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
        int left = Largest;
        Check(data, 0, ref left);
        return data;
    }

    static void Check(DataDictionary data, int depth, ref int left)
    {
        if (depth > Deepest)
            throw new Refusal("Data within data within data");
        foreach (var (key, value) in data)
        {
            int size = value switch
            {
                int or bool or byte or long => 8,
                float number when float.IsFinite(number) => 8,
                string text => text.Length,
                float[] numbers when numbers.All(float.IsFinite) => numbers.Length * 4,
                int[] or bool[] or long[] => ((Array)value).Length * 8,
                DataDictionary => 8,
                _ => throw new Refusal($"{key}: {value} can't be data"),
            };
            left -= key.Length + size;
            if (left < 0 || key.Length > LongestName)
                throw new Refusal("Too much data");
            if (value is DataDictionary inner)
                Check(inner, depth + 1, ref left);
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
