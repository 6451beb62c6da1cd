/*
 * Prices a skill by looking up its current enum value in a map, so prices need not rise evenly
 * from one value to the next.
 */
namespace Pavuro.Model;

/// <summary>A skill with a price for each of its values.</summary>
public sealed class AttributeSettingEnum(
    string key, int value, IReadOnlyDictionary<int, int> valueAttributeValueMap, int min, int max,
    AttributeSettingsExclusivityFlag exclusivityFlag, PavuroSettingsCollectionBase? parent)
    : PavuroSettingEnumBase(key, value, min, max, parent), IAttributeSetting
{
    public AttributeSettingEnum(
        string key, int value, IReadOnlyDictionary<int, int> valueAttributeValueMap, int min, int max, PavuroSettingsCollectionBase? parent)
        : this(key, value, valueAttributeValueMap, min, max, AttributeSettingsExclusivityFlag.None, parent) { }

    public IReadOnlyDictionary<int, int> ValueAttributeValueMap { get; } = valueAttributeValueMap;

    /// <summary>
    /// The range and the map are separate inputs: with a range of 0 to 2, the map needs entries for
    /// 0, 1 and 2, or this lookup throws.
    /// </summary>
    public int AttributeValue => ValueAttributeValueMap[EnumValue];

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString()
    {
        string prices = string.Concat(ValueAttributeValueMap.Select(price => $"[{price.Key}. {price.Value}]"));
        return $"AttributeValue {AttributeValue}. AttributePointExchangeRate {prices}. ExclusivityFlag {ExclusivityFlag}. {PavuroSetting}";
    }
}
