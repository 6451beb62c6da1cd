/*
 * Holds an on/off value boxed in the base class, whose setter raises the change event.
 */
namespace Pavuro.Model;

public sealed class PavuroSettingBool(bool value) : PavuroSettingBase(value)
{
    public bool ValueBool { get => (bool)Value; set => Value = value; }

    public override PavuroSettingValueType PavuroSettingValueType => PavuroSettingValueType.Bool;
}
