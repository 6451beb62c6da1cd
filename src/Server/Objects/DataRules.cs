using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Checks the data of objects. Invalid data would break the world for everybody who joins later.</summary>
static class DataRules
{
    const int MaxNameLength = 200;
    const int MaxDepth = 8;

    // Maximum sizes of an object's data, of its runtime values, and of all data in a world, because every joining client receives it.
    const int MaxSize = 100_000, MaxLiveSize = 4000;
    const int MaxWorldSize = 20_000_000;

    // Counts more than its bytes, because clients have to draw it.
    const int CharacterSize = 40;

    /// <summary>References between objects. Only the server and the code that generates worlds may set them.</summary>
    static readonly string[] references = ["ParentID", "NextNodeMap", "StartNode"];

    /// <summary>Returns the data after a client's change.</summary>
    public static DataDictionary Merge(ObjectKind kind, DataDictionary data, DataDictionary change)
    {
        CheckSettings(kind, kind.Settings, data, Check(change));
        if (WornAccessory.DataIn(change) != null)
            throw new RejectedException("Accessories can't be changed like this");
        if (Blueprints.Settings(change) is { } inner)
            CheckSettings(kind, kind.BlueprintSettings, Blueprints.Settings(data) ?? [], inner);
        // The theme itself can't be changed, because themes are paid for.
        if (kind.Type == WorldObjectType.Theme
            && !(change is { Count: 1 } && change.GetValueOrDefault("settings") is DataDictionary theme && ThemeSettings.Allow(theme)))
            throw new RejectedException("Invalid theme settings");
        // On a copy, because an entry with another type stops the update halfway.
        var merged = HashtableFunctions.DeepCopyHashTable(data);
        CommonUtils.PartialUpdateHashtable(merged, HashtableFunctions.DeepCopyHashTable(change));
        CheckReferences(data, merged);
        SettingsRules.Check(data, change, merged);
        return Check(merged);
    }

    /// <summary>
    /// Returns the data without the entries that a client removes. Settings that every object of the kind has can't be removed.
    /// </summary>
    public static DataDictionary Remove(ObjectKind kind, DataDictionary data, DataDictionary names)
    {
        if (Check(names).Keys.Any(name => kind.Settings.Find(name) != null) || names.ContainsKey(nameof(BlueprintData)))
            throw new RejectedException($"{kind.Type} needs these settings");
        var rest = HashtableFunctions.DeepCopyHashTable(data);
        CommonUtils.PartialRemoveFromHashtable(rest, names);
        CheckReferences(data, rest);
        SettingsRules.CheckRemoval(names, rest);
        return rest;
    }

    /// <summary>Checks runtime values, which are sent to everybody immediately.</summary>
    public static DataDictionary CheckLive(DataDictionary data) => Check(data, MaxLiveSize);

    static DataDictionary Check(DataDictionary data, int largest = MaxSize)
    {
        CheckForm(data, depth: 0);
        return SizeOf(data) <= largest ? data : throw new RejectedException("Too much data");
    }

    public static void CheckRoom(World world, long more)
    {
        if (HasNoRoom(world, more))
            throw new RejectedException(WorldLimit.Data);
    }

    public static bool HasNoRoom(World world, long more) => more > 0 && world.DataSize + more > MaxWorldSize;

    /// <summary>Approximate size in bytes. Characters count more.</summary>
    public static int SizeOf(DataDictionary? data) => data?.Sum(entry => entry.Key.Length + entry.Value switch
    {
        string text => text.Length * CharacterSize,
        float[] numbers => numbers.Length * 4,
        Array numbers => numbers.Length * 8,
        DataDictionary inner => 8 + SizeOf(inner),
        _ => 8,
    }) ?? 0;

    static void CheckForm(DataDictionary data, int depth)
    {
        if (depth > MaxDepth)
            throw new RejectedException("The data is nested too deeply");
        foreach (var (key, value) in data)
        {
            if (key.Length > MaxNameLength)
                throw new RejectedException("A name is too long");
            if (value is DataDictionary inner)
                CheckForm(inner, depth + 1);
            else if (value is not (int or bool or byte or long or string or int[] or bool[] or long[])
                && !(value is float number && float.IsFinite(number)) && !(value is float[] numbers && numbers.All(float.IsFinite)))
                throw new RejectedException($"{key} has an invalid value: {value}");
        }
    }

    /// <summary>An object can only have the settings of its kind. Old objects keep the values that they have.</summary>
    static void CheckSettings(ObjectKind kind, ObjectSettings settings, DataDictionary before, DataDictionary change)
    {
        foreach (var (name, value) in change)
        {
            if (Equals(before.GetValueOrDefault(name), value))
                continue;
            var setting = settings.Find(name) ?? kind.FindOptional(name);
            if (references.Contains(name)
                || !(setting?.Allows(value) ?? SettingsRules.IsRoot(name) || IsKept(before.GetValueOrDefault(name), value)))
                throw new RejectedException($"{name} can't be {value}");
        }
    }

    static bool IsKept(object? before, object? value) =>
        before != null && before.GetType() == value?.GetType() && value is not string { Length: > ObjectSetting.MaxLetters };

    // Other messages set an object's cube model and the parts of a group, and the server relies on them.
    static void CheckReferences(DataDictionary before, DataDictionary after)
    {
        if (!Equals(before.GetValueOrDefault(QBPrototype.IdKey), after.GetValueOrDefault(QBPrototype.IdKey))
            || !Blueprints.HaveSameParts(before, after))
            throw new RejectedException("Clients can't change references");
    }
}
