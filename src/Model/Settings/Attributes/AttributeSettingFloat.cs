/*
 * Prices a fractional skill by passing its current value to a float calculator; the base class
 * keeps the value and its limits.
 */
namespace Pavuro.Model;

public sealed class AttributeSettingFloat(
    string key, float value, float min, float max, IAttributePointFloatCalculator calculator,
    AttributeSettingsExclusivityFlag exclusivityFlag, PavuroSettingsCollectionBase? parent)
    : PavuroSettingNumericBase<float>(key, value, min, max, parent), IAttributeSetting
{
    public AttributeSettingFloat(
        string key, float value, float min, float max, IAttributePointFloatCalculator calculator, PavuroSettingsCollectionBase? parent)
        : this(key, value, min, max, calculator, AttributeSettingsExclusivityFlag.None, parent) { }

    public IAttributePointFloatCalculator Calculator { get; } = calculator;

    /// <summary>
    /// With a zero value of 1 and a rate of 50, a setting of 1.5 costs 25 points.
    /// </summary>
    public int AttributeValue => Calculator.Calc(NumericValue);

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString() =>
        $"AttributeValue {AttributeValue}. AttributePointExchangeRate {Calculator} ExclusivityFlag {ExclusivityFlag}.  {PavuroSetting}";
}
