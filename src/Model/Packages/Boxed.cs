namespace Pavuro.Model;

/// <summary>Boxes values, reusing objects for frequent ones. A world contains hundreds of thousands of boxed values.</summary>
static class Boxed
{
    const int FirstInt = -1;

    static readonly object boxedTrue = true;
    static readonly object boxedFalse = false;
    static readonly object zero = 0f;
    static readonly object one = 1f;
    static readonly object[] bytes = [.. Enumerable.Range(0, 256).Select(value => (object)(byte)value)];
    static readonly object[] ints = [.. Enumerable.Range(FirstInt, 256).Select(value => (object)value)];

    public static object Value(bool value) => value ? boxedTrue : boxedFalse;

    public static object Value(byte value) => bytes[value];

    public static object Value(int value)
    {
        uint index = unchecked((uint)(value - FirstInt));
        return index < (uint)ints.Length ? ints[index] : value;
    }

    // Compares bits, to preserve negative zero.
    public static object Value(float value) => BitConverter.SingleToUInt32Bits(value) switch
    {
        0 => zero,
        0x3F800000 => one,
        _ => value,
    };
}
