using System.Collections;

namespace Pavuro.Model;

/// <summary>
/// Values under single-byte keys, in the order in which they were put in: any message as it stands on the wire, and those parts of
/// messages whose keys depend on what they are about. Types are kept exactly: what went in as a 32-bit integer is read as one, and as
/// nothing else.
/// </summary>
public sealed class ParameterTable : IDictionary<byte, object?>
{
    [ThreadStatic]
    static Stack<ParameterTable>? unused;

    byte[] keys;
    object[] values;

    public ParameterTable() : this(8)
    {
    }

    public ParameterTable(int capacity)
    {
        keys = new byte[capacity];
        values = new object[capacity];
    }

    /// <summary>An empty one: new, or one that was given back on this thread.</summary>
    public static ParameterTable Take(int capacity) => unused is { Count: > 0 } ? unused.Pop() : new(capacity);

    /// <inheritdoc cref="DataDictionary.GiveBack"/>
    public void GiveBack()
    {
        for (int i = 0; i < Count; i++)
            ValueBox.GiveBack(values[i]);
        Clear();
        (unused ??= []).Push(this);
    }

    /// <summary>The same values as a table that can travel.</summary>
    public static ParameterTable Of(IDictionary<byte, object?> values)
    {
        if (values is ParameterTable table)
            return table;
        table = new(values.Count);
        foreach (var (key, value) in values)
            table[key] = value;
        return table;
    }

    public int Count { get; private set; }

    /// <summary>The value, or null when there is none. Setting null removes the key.</summary>
    public object? this[byte key]
    {
        get
        {
            int index = IndexOf(key);
            return index < 0 ? null : values[index];
        }
        set
        {
            int index = IndexOf(key);
            if (value == null)
                RemoveAt(index);
            else if (index < 0)
                Append(key, value);
            else
                values[index] = value;
        }
    }

    /// <summary>The value of a key that has to be there with exactly this type (or an enumeration over it).</summary>
    public T Get<T>(byte key)
    {
        object? value = this[key];
        if (value == null)
            throw new ParameterException($"Parameter {key} is missing");
        return Is<T>(value) ? (T)value : throw new ParameterException($"Parameter {key} is {value.GetType().Name}, not {typeof(T).Name}");
    }

    /// <summary>The value of a key that may be missing; a value of another type counts as missing.</summary>
    public T GetOr<T>(byte key, T fallback) => this[key] is { } value && Is<T>(value) ? (T)value : fallback;

    public bool ContainsKey(byte key) => IndexOf(key) >= 0;

    public void Add(byte key, object? value)
    {
        if (IndexOf(key) >= 0)
            throw new ArgumentException($"Parameter {key} is already there");
        Append(key, value ?? throw new ArgumentNullException(nameof(value)));
    }

    public bool Remove(byte key) => RemoveAt(IndexOf(key));

    public (byte Key, object Value) EntryAt(int index) => (keys[index], values[index]);

    public void Clear()
    {
        Array.Clear(values, 0, Count);
        Count = 0;
    }

    public IEnumerator<KeyValuePair<byte, object?>> GetEnumerator()
    {
        for (int i = 0; i < Count; i++)
            yield return new(keys[i], values[i]);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    // Like every other dictionary, it refuses to read what isn't there.
    object? IDictionary<byte, object?>.this[byte key]
    {
        get => this[key] ?? throw new ParameterException($"Parameter {key} is missing");
        set => this[key] = value;
    }

    bool IDictionary<byte, object?>.TryGetValue(byte key, out object? value) => (value = this[key]) != null;

    ICollection<byte> IDictionary<byte, object?>.Keys => keys[..Count];

    ICollection<object?> IDictionary<byte, object?>.Values => values[..Count];

    bool ICollection<KeyValuePair<byte, object?>>.IsReadOnly => false;

    void ICollection<KeyValuePair<byte, object?>>.Add(KeyValuePair<byte, object?> item) => Add(item.Key, item.Value);

    bool ICollection<KeyValuePair<byte, object?>>.Contains(KeyValuePair<byte, object?> item) =>
        item.Value != null && item.Value.Equals(this[item.Key]);

    bool ICollection<KeyValuePair<byte, object?>>.Remove(KeyValuePair<byte, object?> item) =>
        item.Value != null && item.Value.Equals(this[item.Key]) && Remove(item.Key);

    void ICollection<KeyValuePair<byte, object?>>.CopyTo(KeyValuePair<byte, object?>[] array, int arrayIndex)
    {
        foreach (var entry in this)
            array[arrayIndex++] = entry;
    }

    public override string ToString() => "{" + string.Join(", ", this.Select(entry => $"{entry.Key}: {entry.Value}")) + "}";

    // A boxed byte can be unboxed as an enumeration over bytes, and enumerations travel as their numbers.
    static bool Is<T>(object value) =>
        value is T || (typeof(T).IsEnum && value.GetType() == Enum.GetUnderlyingType(typeof(T)));

    int IndexOf(byte key) => keys.AsSpan(0, Count).IndexOf(key);

    void Append(byte key, object value)
    {
        if (Count == keys.Length)
        {
            int capacity = Math.Max(4, Count * 2);
            Array.Resize(ref keys, capacity);
            Array.Resize(ref values, capacity);
        }
        keys[Count] = key;
        values[Count++] = value;
    }

    bool RemoveAt(int index)
    {
        if (index < 0)
            return false;
        Count--;
        Array.Copy(keys, index + 1, keys, index, Count - index);
        Array.Copy(values, index + 1, values, index, Count - index);
        values[Count] = null!;
        return true;
    }
}

/// <summary>A parameter is missing, or has another type than the one asked for.</summary>
public sealed class ParameterException(string message) : Exception(message);
