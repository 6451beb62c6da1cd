/*
 * Wraps a Dictionary: reads go straight to it, while changes are made first and then announced
 * through NotifyDictionaryChange, so handlers see the new contents. Handlers receive this wrapper
 * and run synchronously, before the changing call returns.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Spare;

/// <summary>A dictionary that raises an event after each change.</summary>
public sealed class DictionaryWithChangeEvent<TKey, TValue> : IDictionary<TKey, TValue> where TKey : notnull
{
    readonly Dictionary<TKey, TValue> dictionary = [];

    public event Action<IDictionary<TKey, TValue>>? OnDictionaryChange;

    public int Count => dictionary.Count;

    public bool IsReadOnly => false;

    public ICollection<TKey> Keys => dictionary.Keys;

    public ICollection<TValue> Values => dictionary.Values;

    public TValue this[TKey key]
    {
        get => dictionary[key];
        set
        {
            // Old and new values aren't compared, so setting an equal value raises the event too.
            dictionary[key] = value;
            NotifyDictionaryChange();
        }
    }

    public void Add(TKey key, TValue value)
    {
        // A duplicate key throws here, before the event, so handlers hear only of entries that
        // were really added.
        dictionary.Add(key, value);
        NotifyDictionaryChange();
    }

    public void Add(KeyValuePair<TKey, TValue> pair) => Add(pair.Key, pair.Value);

    public bool Remove(TKey key)
    {
        // Removing an absent key changes nothing, so it returns false without raising the event.
        bool removed = dictionary.Remove(key);
        if (removed)
            NotifyDictionaryChange();
        return removed;
    }

    /// <summary>Only compares the key.</summary>
    public bool Remove(KeyValuePair<TKey, TValue> pair) => Remove(pair.Key);

    public void Clear()
    {
        // The event follows even if the dictionary was already empty.
        dictionary.Clear();
        NotifyDictionaryChange();
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => dictionary.TryGetValue(key, out value);

    public bool ContainsKey(TKey key) => dictionary.ContainsKey(key);

    public bool Contains(KeyValuePair<TKey, TValue> pair) => ((ICollection<KeyValuePair<TKey, TValue>>)dictionary).Contains(pair);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)dictionary).CopyTo(array, arrayIndex);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => dictionary.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// A handler that changes the dictionary raises the event again from within this call.
    /// </summary>
    void NotifyDictionaryChange() => OnDictionaryChange?.Invoke(this);
}
