/*
 * Rebuilds a leaf from a stored value: the prototype's type selects the case and supplies the key
 * and limits, and the pair supplies the value. The method fits the delegate of the same name, so
 * PavuroSettingTools can call it for each leaf while it builds a tree. A stored value outside the
 * prototype's limits throws, because the constructors validate without clamping.
 */
namespace Pavuro.Model;

public static class PavuroSettingsFactory
{
    /// <summary>Creates a plain leaf.</summary>
    public static PavuroSettingValueWrapperBase PavuroSettingValueFactory(
        KeyValuePair<string, object?> valuePair, PavuroSettingValueWrapperBase prototype, PavuroSettingsCollectionBase? parent)
    {
        // These patterns also match subclasses, so a prototype of a derived type yields a leaf of
        // the plain class.
        switch (prototype)
        {
            case PavuroSettingBoolBase:
                return new PavuroSettingBoolBase(prototype.Key, Stored<bool>(valuePair), parent);
            case PavuroSettingEnumBase { PavuroSettingEnum.RangeValidator: var range }:
                return new PavuroSettingEnumBase(prototype.Key, Stored<int>(valuePair), range.Min, range.Max, parent);
            case PavuroSettingNumericBase<int> { PavuroSettingNumeric.RangeValidator: var range }:
                return new PavuroSettingNumericBase<int>(prototype.Key, Stored<int>(valuePair), range.Min, range.Max, parent);
            case PavuroSettingNumericBase<float> { PavuroSettingNumeric.RangeValidator: var range }:
                // No numeric conversion takes place: a boxed int 1 or double 1.0 throws here, only
                // a boxed float passes.
                return new PavuroSettingNumericBase<float>(prototype.Key, Stored<float>(valuePair), range.Min, range.Max, parent);
            default:
                throw new NotSupportedException($"No setting for {prototype.PavuroSetting.PavuroSettingValueType}");
        }
    }

    /// <summary>The stored value, which must have exactly this type.</summary>
    internal static T Stored<T>(KeyValuePair<string, object?> valuePair) => valuePair.Value is T value
        ? value
        : throw new InvalidCastException($"The setting {valuePair.Key} isn't of type {typeof(T).Name}.");
}

/// <summary>Creates a leaf with a stored value and the limits of its prototype.</summary>
public delegate PavuroSettingValueWrapperBase PavuroSettingValueFactory(
    KeyValuePair<string, object?> valuePair, PavuroSettingValueWrapperBase prototype, PavuroSettingsCollectionBase? parent);
