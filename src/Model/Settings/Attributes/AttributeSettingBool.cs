/*
 * Prices an on/off skill: its fixed points count only while it is on, and its flag tells
 * validation what it excludes.
 */
namespace Pavuro.Model;

/// <summary>A skill that is on or off.</summary>
public sealed class AttributeSettingBool(
    string key, bool value, int attributePointsValue, AttributeSettingsExclusivityFlag exclusivityFlag,
    PavuroSettingsCollectionBase? parent)
    : PavuroSettingBoolBase(key, value, parent), IAttributeSetting
{
    public AttributeSettingBool(string key, bool value, int attributePointsValue, PavuroSettingsCollectionBase? parent)
        : this(key, value, attributePointsValue, AttributeSettingsExclusivityFlag.None, parent) { }

    /// <summary>What it costs when it is on.</summary>
    public int AttributePointsValue { get; } = attributePointsValue;

    /// <summary>
    /// Follows ValueBool at each read, so switching the skill off brings the price to 0 without
    /// touching AttributePointsValue.
    /// </summary>
    public int AttributeValue => ValueBool ? AttributePointsValue : 0;

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString() =>
        $"AttributeValue {AttributeValue}. AttributePointsValue {AttributePointsValue}. ExclusivityFlag {ExclusivityFlag}. {PavuroSetting}";
}
