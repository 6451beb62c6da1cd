namespace Pavuro.Model;

/// <summary>Prevents settings dialogs from changing the type of a stored setting.</summary>
public static class WorldObjectDataValidator
{
    /// <summary>Throws if the value can't be stored with this key.</summary>
    public static void Validate(QBWorldObject wo, string key, object value)
    {
        var data = wo.Data ?? [];
        if (data.TryGetValue(key, out object? stored) || Blueprints.Settings(data)?.TryGetValue(key, out stored) == true)
            Check(stored?.GetType(), "wo data");
        else if (wo.Kind.FindSetting(key) is { } setting)
            Check(setting.Value.GetType(), "lazy added data");
        else
            throw new ArgumentException($"Data not in wo or in lazyAddedData. key {key}, value {value}");

        void Check(Type? type, string where)
        {
            if (type != value.GetType())
                throw new ArgumentException($"Types does not match {where}. key {key}, data {type?.Name},  value {value.GetType().Name}");
        }
    }
}
