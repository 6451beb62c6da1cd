using System.Runtime.CompilerServices;

namespace Pavuro.Model;

/// <summary>
/// Numbers and flags as objects, in boxes that are used again: some values change so often that new ones would keep the collector busy.
/// Only whoever took a box, and knows that nobody else holds it, may give it back.
/// </summary>
public static class ValueBox
{
    static readonly object yes = true, no = false;

    [ThreadStatic]
    static Stack<object>? floats, ints;

    public static object Of(bool flag) => flag ? yes : no;

    public static object Of(int number) => Fill(ints, number);

    public static object Of(float number) => Fill(floats, number);

    /// <summary>Whatever else it is stays as it is.</summary>
    public static object? Of<T>(T value) =>
        typeof(T) == typeof(float) ? Of((float)(object)value!)
            : typeof(T) == typeof(int) ? Of((int)(object)value!)
            : typeof(T) == typeof(bool) ? Of((bool)(object)value!)
            : value;

    /// <summary>The same number in a box of one's own. Whatever else it is stays as it is.</summary>
    public static object? Copy(object? value) => value switch
    {
        float number => Of(number),
        int number => Of(number),
        _ => value,
    };

    /// <summary>A dictionary goes with all that is in it; of anything else but numbers it takes no notice.</summary>
    public static void GiveBack(object? value)
    {
        if (value is float)
            (floats ??= []).Push(value);
        else if (value is int)
            (ints ??= []).Push(value);
        else
            (value as DataDictionary)?.GiveBack();
    }

    static object Fill<T>(Stack<object>? unused, T number) where T : struct
    {
        if (unused is not { Count: > 0 })
            return number;
        object box = unused.Pop();
        Unsafe.Unbox<T>(box) = number;
        return box;
    }
}
