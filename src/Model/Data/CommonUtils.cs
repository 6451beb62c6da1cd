namespace Pavuro.Model;

/// <summary>Applies partial changes to data dictionaries, equally on client and server.</summary>
public static class CommonUtils
{
    /// <summary>
    /// Merges a change: adds new keys, replaces values of the same type, and merges inner dictionaries recursively. If it throws, previous
    /// changes are kept.
    /// </summary>
    public static void PartialUpdateHashtable(DataDictionary target, DataDictionary source)
    {
        foreach (var (key, value) in source)
        {
            if (value == null)
                throw new ArgumentException($"Update table contains NULL valye for key [{key}]");
            if (!target.TryGetValue(key, out object? old) || old == null)
                target[key] = value;
            else if (old.GetType() != value.GetType())
                throw new ArgumentException($"Incompatible types {old.GetType().Name} and {value.GetType().Name} for key [{key}]");
            else if (value is DataDictionary inner)
                PartialUpdateHashtable((DataDictionary)old, inner);
            else
                target[key] = value;
        }
    }

    /// <summary>
    /// Removes keys that the source contains. For inner dictionaries, removes their keys from the target's inner dictionary.
    /// </summary>
    public static void PartialRemoveFromHashtable(DataDictionary target, DataDictionary source, bool acceptMissingValuesInTarget = false)
    {
        foreach (var (key, value) in source)
        {
            if (value is not DataDictionary inner)
                target.Remove(key);
            else if (target.TryGetValue(key, out object? old) && old is DataDictionary innerTarget)
                PartialRemoveFromHashtable(innerTarget, inner, acceptMissingValuesInTarget);
            else if (!acceptMissingValuesInTarget)
                throw new ArgumentException($"Target hashtable doesn't contain an inner hashtable for key [{key}]");
        }
    }

    /// <summary>Recursively removes empty inner dictionaries. Returns whether the target itself is empty.</summary>
    public static bool PruneEmptyDictionaries(DataDictionary target)
    {
        for (int i = target.Count - 1; i >= 0; i--)
        {
            if (target.GetAt(i).Value is DataDictionary inner && PruneEmptyDictionaries(inner))
                target.RemoveAt(i);
        }
        return target.Count == 0;
    }
}
