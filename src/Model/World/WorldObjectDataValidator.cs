namespace Pavuro.Model;

/// <summary>Keeps a settings dialog from changing the type of a stored setting.</summary>
public static class WorldObjectDataValidator
{
    /// <summary>Settings that an older object may lack. Only their types count.</summary>
    static readonly Dictionary<string, Type> lazyAddedData = new()
    {
        ["test"] = typeof(float),
        ["levelAmount"] = typeof(int),
        ["gameCoinAmount"] = typeof(int),
        ["starAmount"] = typeof(int),
        ["RequiredRank"] = typeof(int),
        ["team"] = typeof(int),
        ["Lives"] = typeof(int),
    };

    /// <summary>Throws when the value may not be stored under that name.</summary>
    public static void Validate(QBWorldObject wo, string key, object value)
    {
        var data = wo.Data ?? [];
        var blueprintData = data.GetValueOrDefault("BlueprintData") as DataDictionary;
        if (data.TryGetValue(key, out object? stored) || blueprintData?.TryGetValue(key, out stored) == true)
            Check(stored?.GetType(), "wo data");
        else if (lazyAddedData.TryGetValue(key, out var type))
            Check(type, "lazy added data");
        else
            throw new ArgumentException($"Data not in wo or in lazyAddedData. key {key}, value {value}");

        void Check(Type? type, string where)
        {
            if (type != value.GetType())
                throw new ArgumentException($"Types does not match {where}. key {key}, data {type?.Name},  value {value.GetType().Name}");
        }
    }

    /// <summary>Whether a value may come in anew: under some names everybody expects a certain type.</summary>
    public static bool MayBeAdded(string key, object? value) => !lazyAddedData.TryGetValue(key, out var type) || value?.GetType() == type;
}
