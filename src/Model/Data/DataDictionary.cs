namespace Pavuro.Model;

/// <summary>
/// The data of a world object: values by name, in the order in which they came. A value is an int, long, byte, bool,
/// float or string, an array of numbers or flags, or another data dictionary, and it keeps its exact type on every way.
/// </summary>
public sealed class DataDictionary : OrderedDictionary<string, object?>
{
    [ThreadStatic]
    static Stack<DataDictionary>? unused;

    public DataDictionary() { }

    public DataDictionary(int capacity) : base(capacity) { }

    /// <summary>An empty one: new, or one that was given back on this thread.</summary>
    public static DataDictionary Take(int capacity = 0) => unused is { Count: > 0 } ? unused.Pop() : new(capacity);

    /// <summary>
    /// For what comes many times a second: whoever has read it, and knows that nobody else holds it or anything in it, gives all of that
    /// back.
    /// </summary>
    public void GiveBack()
    {
        foreach (var (_, value) in this)
            ValueBox.GiveBack(value);
        Clear();
        (unused ??= []).Push(this);
    }

    /// <summary>The value for a key that is there; it must be of exactly this type.</summary>
    public T GetDataValue<T>(string key) => this[key] is T value
        ? value
        : throw new InvalidCastException($"The value for key [{key}] is no {typeof(T).Name} but {this[key]?.GetType().Name ?? "nothing"}.");
}
