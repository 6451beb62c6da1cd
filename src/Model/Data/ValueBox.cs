using System.Runtime.CompilerServices;

namespace Pavuro.Model;

/// <summary>
/// Boxes numbers and bools in reusable objects, because frequent changes would produce much garbage. Only return a box to the pool if no
/// other code keeps a reference to it.
/// </summary>
public static class ValueBox
{
    static readonly object boxedTrue = true, boxedFalse = false;

    [ThreadStatic]
    static Stack<object>? floats, ints;

    public static object Of(bool flag) => flag ? boxedTrue : boxedFalse;

    public static object Of(int number) => BoxWith(ints, number);

    public static object Of(float number) => BoxWith(floats, number);

    /// <summary>Values of other types are boxed normally.</summary>
    public static object? Of<T>(T value) =>
        typeof(T) == typeof(float) ? Of((float)(object)value!)
            : typeof(T) == typeof(int) ? Of((int)(object)value!)
            : typeof(T) == typeof(bool) ? Of((bool)(object)value!)
            : value;

    /// <summary>Copies a boxed number into a separate box. Other values are returned unchanged.</summary>
    public static object? Copy(object? value) => value switch
    {
        float number => Of(number),
        int number => Of(number),
        _ => value,
    };

    /// <summary>Returns a boxed number to the pool, or a dictionary with its content. Ignores other values.</summary>
    public static void ReturnToPool(object? value)
    {
        if (value is float)
            (floats ??= []).Push(value);
        else if (value is int)
            (ints ??= []).Push(value);
        else
            (value as DataDictionary)?.ReturnToPool();
    }

    static object BoxWith<T>(Stack<object>? unused, T number) where T : struct
    {
        if (unused is not { Count: > 0 })
            return number;
        object box = unused.Pop();
        Unsafe.Unbox<T>(box) = number;
        return box;
    }
}
