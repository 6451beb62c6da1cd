/*
 * Makes a ranged number a leaf of the tree; a starting value outside min to max throws, while
 * NumericValue clamps later writes to the nearest limit.
 */
namespace Pavuro.Model;

public class PavuroSettingNumericBase<T>(string key, T value, T min, T max, PavuroSettingsCollectionBase? parent)
    : PavuroSettingValueWrapperBase(key, new PavuroSettingNumeric<T>(value, min, max), parent) where T : struct, IComparable<T>
{
    public PavuroSettingNumeric<T> PavuroSettingNumeric => (PavuroSettingNumeric<T>)PavuroSetting;

    public T NumericValue { get => PavuroSettingNumeric.NumericValue; set => PavuroSettingNumeric.NumericValue = value; }
}
