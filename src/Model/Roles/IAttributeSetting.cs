/*
 * Defines the priced settings: each kind adds a point price and an exclusivity flag to a base
 * class that holds the key, value and parent. The price is computed from the current value on each
 * read, by a fixed amount, a map lookup or a calculator. AttributeSettingsFactory copies the price
 * data from a prototype into new instances. AttributeSettingsValidation combines the flags of the
 * present settings to decide whether another may be added.
 */
namespace Pavuro.Model;

/// <summary>A setting that costs attribute points, or returns some if it is a disadvantage.</summary>
public interface IAttributeSetting
{
    /// <summary>The price of the current value.</summary>
    int AttributeValue { get; }

    /// <summary>
    /// Several bits may be set; sharing a single one with a present setting is enough for a
    /// conflict.
    /// </summary>
    AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; }

    IPavuroSetting PavuroSetting { get; }

    string Key { get; }
}

/// <summary>A skill that is on or off.</summary>
public sealed class AttributeSettingBool(
    string key, bool value, int attributePointsValue, AttributeSettingsExclusivityFlag exclusivityFlag,
    PavuroSettingsCollectionBase? parent)
    : PavuroSettingBoolBase(key, value, parent), IAttributeSetting
{
    /// <summary>
    /// Without a flag the setting excludes nothing and is excluded by nothing.
    /// </summary>
    public AttributeSettingBool(string key, bool value, int attributePointsValue, PavuroSettingsCollectionBase? parent)
        : this(key, value, attributePointsValue, AttributeSettingsExclusivityFlag.None, parent) { }

    /// <summary>The price if it is on.</summary>
    public int AttributePointsValue { get; } = attributePointsValue;

    /// <summary>
    /// With a points value of 30 this is 30 when on and 0 when off. A negative points value makes
    /// the skill return points when on.
    /// </summary>
    public int AttributeValue => ValueBool ? AttributePointsValue : 0;

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString() =>
        $"AttributeValue {AttributeValue}. AttributePointsValue {AttributePointsValue}. ExclusivityFlag {ExclusivityFlag}. {PavuroSetting}";
}

/// <summary>A skill with a separate price for each value.</summary>
public sealed class AttributeSettingEnum(
    string key, int value, IReadOnlyDictionary<int, int> valueAttributeValueMap, int min, int max,
    AttributeSettingsExclusivityFlag exclusivityFlag, PavuroSettingsCollectionBase? parent)
    : PavuroSettingEnumBase(key, value, min, max, parent), IAttributeSetting
{
    public AttributeSettingEnum(
        string key, int value, IReadOnlyDictionary<int, int> valueAttributeValueMap, int min, int max, PavuroSettingsCollectionBase? parent)
        : this(key, value, valueAttributeValueMap, min, max, AttributeSettingsExclusivityFlag.None, parent) { }

    /// <summary>
    /// Maps the enum's integer value to its price. The map is kept by reference, so later changes
    /// made by its owner affect this setting.
    /// </summary>
    public IReadOnlyDictionary<int, int> ValueAttributeValueMap { get; } = valueAttributeValueMap;

    /// <summary>
    /// Every value that can be set needs an entry, since a missing key throws KeyNotFoundException.
    /// ToString reads this too and fails the same way.
    /// </summary>
    public int AttributeValue => ValueAttributeValueMap[EnumValue];

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString()
    {
        // Lists each pair as value, then price: a map of 0 to 0 and 1 to 25 becomes [0. 0][1. 25].
        string prices = string.Concat(ValueAttributeValueMap.Select(price => $"[{price.Key}. {price.Value}]"));
        return $"AttributeValue {AttributeValue}. AttributePointExchangeRate {prices}. ExclusivityFlag {ExclusivityFlag}. {PavuroSetting}";
    }
}

/// <summary>
/// A skill with a fractional value between two limits, whose price is left to its calculator.
/// </summary>
public sealed class AttributeSettingFloat(
    string key, float value, float min, float max, IAttributePointFloatCalculator calculator,
    AttributeSettingsExclusivityFlag exclusivityFlag, PavuroSettingsCollectionBase? parent)
    : PavuroSettingNumericBase<float>(key, value, min, max, parent), IAttributeSetting
{
    public AttributeSettingFloat(
        string key, float value, float min, float max, IAttributePointFloatCalculator calculator, PavuroSettingsCollectionBase? parent)
        : this(key, value, min, max, calculator, AttributeSettingsExclusivityFlag.None, parent) { }

    /// <summary>
    /// The factory passes this same instance on to leaves made from a prototype, so an
    /// implementation should not keep state per setting.
    /// </summary>
    public IAttributePointFloatCalculator Calculator { get; } = calculator;

    public int AttributeValue => Calculator.Calc(NumericValue);

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    /// <summary>
    /// No full stop follows the calculator, because the text of APFloatCalcZeroValueLinear already
    /// ends with one.
    /// </summary>
    public override string ToString() =>
        $"AttributeValue {AttributeValue}. AttributePointExchangeRate {Calculator} ExclusivityFlag {ExclusivityFlag}.  {PavuroSetting}";
}

/// <summary>
/// A skill with a whole-number value. The limits go to the base class, and the calculator sees only
/// the value, not the range.
/// </summary>
public sealed class AttributeSettingInt(
    string key, int value, int min, int max, IAttributePointIntCalculator calculator, AttributeSettingsExclusivityFlag exclusivityFlag,
    PavuroSettingsCollectionBase? parent)
    : PavuroSettingNumericBase<int>(key, value, min, max, parent), IAttributeSetting
{
    public AttributeSettingInt(
        string key, int value, int min, int max, IAttributePointIntCalculator calculator, PavuroSettingsCollectionBase? parent)
        : this(key, value, min, max, calculator, AttributeSettingsExclusivityFlag.None, parent) { }

    public IAttributePointIntCalculator Calculator { get; } = calculator;

    /// <summary>
    /// Not cached, so a changed value shows in the price at the next read.
    /// </summary>
    public int AttributeValue => Calculator.Calc(NumericValue);

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString() =>
        $"AttributeValue {AttributeValue}. AttributePointExchangeRate {Calculator}. ExclusivityFlag {ExclusivityFlag}.  {PavuroSetting}";
}

/// <summary>Only one of the settings that share a flag can be active.</summary>
[Flags]
public enum AttributeSettingsExclusivityFlag
{
    /// <summary>
    /// Has no bits, so the overlap test in validation is zero and the setting can be added beside
    /// any other.
    /// </summary>
    None = 0,
    /// <summary>
    /// Each group has its own bit so that flags can be combined: Dodge and Jump together are 3,
    /// which conflicts with either one.
    /// </summary>
    Dodge = 1 << 0,
    Jump = 1 << 1,
    Run = 1 << 2,
}
