/*
 * Prices a whole-number skill by passing its current value to an integer calculator; the base
 * class keeps the value and its limits.
 */
namespace Pavuro.Model;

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
    /// With APIntCalcLinear at a rate of 0.25, a setting of 10 costs 2 points (from 2.5).
    /// </summary>
    public int AttributeValue => Calculator.Calc(NumericValue);

    public AttributeSettingsExclusivityFlag ExclusivityFlag { get; set; } = exclusivityFlag;

    public override string ToString() =>
        $"AttributeValue {AttributeValue}. AttributePointExchangeRate {Calculator}. ExclusivityFlag {ExclusivityFlag}.  {PavuroSetting}";
}
