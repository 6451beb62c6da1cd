using System.Collections;

namespace Pavuro.Model;

/// <summary>
/// Values with single-byte keys, in the order of insertion. Represents any encoded message, and parts of messages whose keys depend on
/// their content. Types are preserved exactly: a 32-bit integer can only be read as a 32-bit integer.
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

    /// <summary>Returns an empty table from the thread's pool, or a new one.</summary>
    public static ParameterTable Take(int capacity) => unused is { Count: > 0 } ? unused.Pop() : new(capacity);

    /// <inheritdoc cref="DataDictionary.ReturnToPool"/>
    public void ReturnToPool()
    {
        for (int i = 0; i < Count; i++)
            ValueBox.ReturnToPool(values[i]);
        Clear();
        (unused ??= []).Push(this);
    }

    /// <summary>Converts values to a table that can be sent.</summary>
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

    /// <summary>The value, or null if there is none. Setting null removes the key.</summary>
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

    /// <summary>The value of a required key, which must have exactly this type (or be an enum of it).</summary>
    public T Get<T>(byte key)
    {
        object? value = this[key];
        if (value == null)
            throw new ParameterException($"Parameter {key} is missing");
        return Is<T>(value) ? (T)value : throw new ParameterException($"Parameter {key} is {value.GetType().Name}, not {typeof(T).Name}");
    }

    /// <summary>The value of an optional key. Values of other types count as missing.</summary>
    public T GetOr<T>(byte key, T fallback) => this[key] is { } value && Is<T>(value) ? (T)value : fallback;

    public bool ContainsKey(byte key) => IndexOf(key) >= 0;

    public void Add(byte key, object? value)
    {
        if (IndexOf(key) >= 0)
            throw new ArgumentException($"Parameter {key} already exists");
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

    // Like all other dictionaries, throws for missing keys.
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

    // A boxed byte can be unboxed as an enum of bytes, and enums are sent as numbers.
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

/// <summary>A parameter is missing or has the wrong type.</summary>
public sealed class ParameterException(string message) : Exception(message);
