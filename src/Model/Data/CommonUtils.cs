namespace Pavuro.Model;

/// <summary>The rules by which client and server apply partial changes to a data dictionary.</summary>
public static class CommonUtils
{
    /// <summary>
    /// Merges a change: new keys come in, values of the same type are replaced, inner dictionaries are merged in turn. What
    /// was merged before an error stays.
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
    /// Removes what the source names: an inner dictionary leads on into the target's one, any other value removes its key.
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

    /// <summary>Removes inner dictionaries that hold nothing, innermost first; true when nothing is left in the target itself.</summary>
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
