/*
 * Builds a typed attribute leaf from a stored value by matching the runtime type of a prototype
 * leaf. Only the value comes from the stored pair; limits, price data and exclusivity flag are
 * taken over from the prototype. AttributeSettingsManager hands the method to
 * PavuroSettingTools.CreateFromValues, which needs a factory for leaves.
 */
using static Pavuro.Model.PavuroSettingsFactory;

namespace Pavuro.Model;

public static class AttributeSettingsFactory
{
    /// <summary>Creates a leaf with the same price rules as its prototype.</summary>
    public static PavuroSettingValueWrapperBase PavuroSettingValueFactoryAttributeSettings(
        KeyValuePair<string, object?> valuePair, PavuroSettingValueWrapperBase prototype, PavuroSettingsCollectionBase? parent)
    {
        // The key is the prototype's; valuePair.Key is not read here.
        string key = prototype.Key;
        switch (prototype)
        {
            case AttributeSettingBool flag:
                return new AttributeSettingBool(
                    key, Stored<bool>(valuePair), flag.AttributePointsValue, flag.ExclusivityFlag, parent);
            case AttributeSettingInt { PavuroSettingNumeric.RangeValidator: var range } number:
                return new AttributeSettingInt(
                    key, Stored<int>(valuePair), range.Min, range.Max, number.Calculator, number.ExclusivityFlag, parent);
            case AttributeSettingFloat { PavuroSettingNumeric.RangeValidator: var range } number:
                return new AttributeSettingFloat(
                    key, Stored<float>(valuePair), range.Min, range.Max, number.Calculator, number.ExclusivityFlag, parent);
            // The enum value is stored as an int. The new leaf shares the prototype's price map
            // instance, not a copy.
            case AttributeSettingEnum { PavuroSettingEnum.RangeValidator: var range } choice:
                return new AttributeSettingEnum(
                    key, Stored<int>(valuePair), choice.ValueAttributeValueMap, range.Min, range.Max,
                    choice.ExclusivityFlag, parent);
            default:
                // A new kind of attribute setting needs its own case above, or it ends up here.
                throw new NotImplementedException($"No attribute setting for {prototype.PavuroSetting.PavuroSettingValueType}");
        }
    }
}
