using System.Text.Json.Serialization;

namespace Pavuro.Model;

public abstract class PavuroSettingBase(object value) : IPavuroSetting
{
    object value = value;

    public event Action<IPavuroSetting>? OnValueChange;

    public object Value
    {
        get => value;
        set
        {
            this.value = value;
            OnValueChange?.Invoke(this);
        }
    }

    public abstract PavuroSettingValueType PavuroSettingValueType { get; }

    public override string ToString() => $"Value {Value}";
}

/// <summary>A setting's value, without its key and parent.</summary>
public interface IPavuroSetting
{
    /// <summary>Raised after each write, even if the value is the same.</summary>
    event Action<IPavuroSetting>? OnValueChange;

    /// <summary>The boxed value. Writes aren't limited to the setting's range.</summary>
    object Value { get; set; }

    PavuroSettingValueType PavuroSettingValueType { get; }
}

public enum PavuroSettingValueType
{
    Bool = 0,
    Float = 1,
    Int = 2,
    String = 3,
    Enum = 4,
}

public sealed class PavuroSettingBool(bool value) : PavuroSettingBase(value)
{
    public bool ValueBool { get => (bool)Value; set => Value = value; }

    public override PavuroSettingValueType PavuroSettingValueType => PavuroSettingValueType.Bool;
}

/// <summary>One of several consecutive numbers with separate meanings.</summary>
public sealed class PavuroSettingEnum(int value, int min, int max)
    : PavuroSettingBase(new RangeValidator<int>(min, max).Validate(value, fixIfInValid: false))
{
    public RangeValidator<int> RangeValidator { get; } = new(min, max);

    /// <summary>Invalid values are changed to the nearest limit.</summary>
    public int EnumValue { get => (int)Value; set => Value = RangeValidator.Validate(value, fixIfInValid: true); }

    public override PavuroSettingValueType PavuroSettingValueType => PavuroSettingValueType.Enum;

    public override string ToString() => $"{base.ToString()}. {RangeValidator}";
}

/// <summary>An int or float within a range.</summary>
public sealed class PavuroSettingNumeric<T>(T value, T min, T max)
    : PavuroSettingBase(new RangeValidator<T>(min, max).Validate(value, fixIfInValid: false)) where T : struct, IComparable<T>
{
    public RangeValidator<T> RangeValidator { get; } = new(min, max);

    /// <summary>Invalid values are changed to the nearest limit.</summary>
    public T NumericValue { get => (T)Value; set => Value = RangeValidator.Validate(value, fixIfInValid: true); }

    public override PavuroSettingValueType PavuroSettingValueType =>
        typeof(T) == typeof(int) ? PavuroSettingValueType.Int
        : typeof(T) == typeof(float) ? PavuroSettingValueType.Float
        : throw new NotSupportedException($"Unknown type {typeof(T).Name}");

    public override string ToString() => $"{base.ToString()}. {RangeValidator}";
}

/// <summary>The limits of a setting, both inclusive. NaN counts as less than all numbers.</summary>
public readonly record struct RangeValidator<T>([property: JsonPropertyName("min")] T Min, [property: JsonPropertyName("max")] T Max)
    where T : IComparable<T>
{
    /// <summary>Returns the value. If it is outside the range, returns the nearest limit or throws.</summary>
    public T Validate(T value, bool fixIfInValid)
    {
        if (value.CompareTo(Min) < 0)
            return fixIfInValid ? Min : throw new ArgumentException("value <minVal");
        if (value.CompareTo(Max) > 0)
            return fixIfInValid ? Max : throw new ArgumentException("value > maxVal");
        return value;
    }

    public void ValidateRange()
    {
        if (Max.CompareTo(Min) < 0)
            throw new ArgumentException("Min range greater than max range");
    }

    public override string ToString() => $"min {Min}. max {Max}.";
}
