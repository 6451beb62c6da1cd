/*
 * Tells which kind of value a setting holds, without unboxing it.
 */
namespace Pavuro.Model;

public enum PavuroSettingValueType
{
    Bool = 0,
    Float = 1,
    Int = 2,
    String = 3,
    Enum = 4,
}
