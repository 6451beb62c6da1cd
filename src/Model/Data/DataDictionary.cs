namespace Pavuro.Model;

/// <summary>
/// The data of a world object: values by name, in their original order. Values can be int, long, byte, bool, float, string, arrays of
/// numbers or bools, or data dictionaries. They keep their exact types when they are stored or sent.
/// </summary>
public sealed class DataDictionary : OrderedDictionary<string, object?>
{
    [ThreadStatic]
    static Stack<DataDictionary>? unused;

    public DataDictionary() { }

    public DataDictionary(int capacity) : base(capacity) { }

    /// <summary>Returns an empty dictionary from the thread's pool, or a new one.</summary>
    public static DataDictionary Take(int capacity = 0) => unused is { Count: > 0 } ? unused.Pop() : new(capacity);

    /// <summary>
    /// Returns the dictionary and everything inside it to the pool. For frequent messages: only call this if no other code keeps a
    /// reference to the dictionary or its content.
    /// </summary>
    public void ReturnToPool()
    {
        foreach (var (_, value) in this)
            ValueBox.ReturnToPool(value);
        Clear();
        (unused ??= []).Push(this);
    }

    /// <summary>The value of an existing key, which must have exactly this type.</summary>
    public T GetDataValue<T>(string key) => this[key] is T value
        ? value
        : throw new InvalidCastException($"The value for key [{key}] is {this[key]?.GetType().Name ?? "null"}, not {typeof(T).Name}.");
}
