using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What may stand in an object's data. Everything else would break the world that the next joiner gets.</summary>
static class DataRules
{
    const int LongestName = 200;
    const int Deepest = 8;

    // The most that one object may hold, and all of a world together: every joiner gets it.
    const int Largest = 100_000, LargestLive = 4000;
    const int LargestOfWorld = 20_000_000;

    // Each is a shape that has to be drawn.
    const int WeightOfLetter = 40;

    /// <summary>References between objects, which only the server and whoever makes a world may set.</summary>
    static readonly string[] references = ["ParentID", "NextNodeMap", "StartNode"];

    /// <summary>The data after a change by a client.</summary>
    public static DataDictionary Merge(ObjectKind kind, DataDictionary data, DataDictionary change)
    {
        CheckSettings(kind, kind.Settings, data, Check(change));
        if (WornAccessory.DataIn(change) != null)
            throw new Refusal("What is worn isn't put on in this way");
        if (Blueprints.Settings(change) is { } inner)
            CheckSettings(kind, kind.BlueprintSettings, Blueprints.Settings(data) ?? [], inner);
        // Which theme it is has been paid for.
        if (kind.Type == WorldObjectType.Theme
            && !(change is { Count: 1 } && change.GetValueOrDefault("settings") is DataDictionary theme && ThemeSettings.Allow(theme)))
            throw new Refusal("A theme can't be that");
        // On a copy, for an entry of another type ends it half-way.
        var merged = HashtableFunctions.DeepCopyHashTable(data);
        CommonUtils.PartialUpdateHashtable(merged, HashtableFunctions.DeepCopyHashTable(change));
        CheckReferences(data, merged);
        SettingsRules.Check(data, change, merged);
        return Check(merged);
    }

    /// <summary>The data without what a client wants to have removed. What every object of a kind has stays.</summary>
    public static DataDictionary Remove(ObjectKind kind, DataDictionary data, DataDictionary names)
    {
        if (Check(names).Keys.Any(name => kind.Settings.Find(name) != null) || names.ContainsKey(nameof(BlueprintData)))
            throw new Refusal($"{kind.Type} needs that");
        var rest = HashtableFunctions.DeepCopyHashTable(data);
        CommonUtils.PartialRemoveFromHashtable(rest, names);
        CheckReferences(data, rest);
        SettingsRules.CheckRemoval(names, rest);
        return rest;
    }

    /// <summary>Values that change during play: everybody hears them at once.</summary>
    public static DataDictionary CheckLive(DataDictionary data) => Check(data, LargestLive);

    static DataDictionary Check(DataDictionary data, int largest = Largest)
    {
        CheckForm(data, depth: 0);
        return SizeOf(data) <= largest ? data : throw new Refusal("Too much data");
    }

    public static void CheckRoom(World world, long more)
    {
        if (more > 0 && world.DataSize + more > LargestOfWorld)
            throw new Refusal(WorldLimit.Data);
    }

    /// <summary>How much data it is, in bytes, roughly; letters weigh more.</summary>
    public static int SizeOf(DataDictionary? data) => data?.Sum(entry => entry.Key.Length + entry.Value switch
    {
        string text => text.Length * WeightOfLetter,
        float[] numbers => numbers.Length * 4,
        Array numbers => numbers.Length * 8,
        DataDictionary inner => 8 + SizeOf(inner),
        _ => 8,
    }) ?? 0;

    static void CheckForm(DataDictionary data, int depth)
    {
        if (depth > Deepest)
            throw new Refusal("Data within data within data");
        foreach (var (key, value) in data)
        {
            if (key.Length > LongestName)
                throw new Refusal("Too long a name");
            if (value is DataDictionary inner)
                CheckForm(inner, depth + 1);
            else if (value is not (int or bool or byte or long or string or int[] or bool[] or long[])
                && !(value is float number && float.IsFinite(number)) && !(value is float[] numbers && numbers.All(float.IsFinite)))
                throw new Refusal($"{key}: {value} can't be data");
        }
    }

    /// <summary>An object has the settings that its kind names, and no others; an old one keeps what it has.</summary>
    static void CheckSettings(ObjectKind kind, ObjectSettings settings, DataDictionary before, DataDictionary change)
    {
        foreach (var (name, value) in change)
        {
            if (Equals(before.GetValueOrDefault(name), value))
                continue;
            var setting = settings.Find(name) ?? kind.FindOptional(name);
            if (references.Contains(name)
                || !(setting?.Allows(value) ?? SettingsRules.IsRoot(name) || IsKept(before.GetValueOrDefault(name), value)))
                throw new Refusal($"{name} can't be {value}");
        }
    }

    static bool IsKept(object? before, object? value) =>
        before != null && before.GetType() == value?.GetType() && value is not string { Length: > ObjectSetting.MostLetters };

    // Which cubes an object shows and which of its members plays what part is told by other messages, and counted upon.
    static void CheckReferences(DataDictionary before, DataDictionary after)
    {
        if (!Equals(before.GetValueOrDefault(QBPrototype.IdKey), after.GetValueOrDefault(QBPrototype.IdKey))
            || !Blueprints.HaveSameParts(before, after))
            throw new Refusal("Not for clients to change");
    }
}
