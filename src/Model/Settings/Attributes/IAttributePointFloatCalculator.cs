/*
 * Lets AttributeSettingFloat change its pricing rule without changing itself.
 */
namespace Pavuro.Model;

public interface IAttributePointFloatCalculator
{
    int Calc(float value);
}
