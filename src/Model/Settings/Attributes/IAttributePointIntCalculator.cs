/*
 * Lets AttributeSettingInt change its pricing rule without changing itself.
 */
namespace Pavuro.Model;

public interface IAttributePointIntCalculator
{
    int Calc(int value);
}
