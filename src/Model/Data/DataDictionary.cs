namespace Pavuro.Model;

/// <summary>
/// The data of a world object: values by name, in the order in which they came. A value is an int, long, byte, bool,
/// float or string, an array of numbers or flags, or another data dictionary, and it keeps its exact type on every way.
/// </summary>
public sealed class DataDictionary : OrderedDictionary<string, object?>
{
    public DataDictionary() { }

    public DataDictionary(int capacity) : base(capacity) { }

    /// <summary>The value for a key that is there; it must be of exactly this type.</summary>
    public T GetDataValue<T>(string key) => this[key] is T value
        ? value
        : throw new InvalidCastException($"The value for key [{key}] is no {typeof(T).Name} but {this[key]?.GetType().Name ?? "nothing"}.");
}
