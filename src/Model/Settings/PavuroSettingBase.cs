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

/// <summary>A setting's value, without its name and place.</summary>
public interface IPavuroSetting
{
    /// <summary>Called after each write, also when the value stays the same.</summary>
    event Action<IPavuroSetting>? OnValueChange;

    /// <summary>The boxed value; a write here is not held to the setting's range.</summary>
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

/// <summary>One of a run of numbers, each of which has a meaning of its own.</summary>
public sealed class PavuroSettingEnum(int value, int min, int max)
    : PavuroSettingBase(new RangeValidator<int>(min, max).Validate(value, fixIfInValid: false))
{
    public RangeValidator<int> RangeValidator { get; } = new(min, max);

    /// <summary>A write goes to the nearer bound when it lies outside the range.</summary>
    public int EnumValue { get => (int)Value; set => Value = RangeValidator.Validate(value, fixIfInValid: true); }

    public override PavuroSettingValueType PavuroSettingValueType => PavuroSettingValueType.Enum;

    public override string ToString() => $"{base.ToString()}. {RangeValidator}";
}

/// <summary>An int or a float in a range.</summary>
public sealed class PavuroSettingNumeric<T>(T value, T min, T max)
    : PavuroSettingBase(new RangeValidator<T>(min, max).Validate(value, fixIfInValid: false)) where T : struct, IComparable<T>
{
    public RangeValidator<T> RangeValidator { get; } = new(min, max);

    /// <summary>A write goes to the nearer bound when it lies outside the range.</summary>
    public T NumericValue { get => (T)Value; set => Value = RangeValidator.Validate(value, fixIfInValid: true); }

    public override PavuroSettingValueType PavuroSettingValueType =>
        typeof(T) == typeof(int) ? PavuroSettingValueType.Int
        : typeof(T) == typeof(float) ? PavuroSettingValueType.Float
        : throw new NotSupportedException($"Unknown type {typeof(T).Name}");

    public override string ToString() => $"{base.ToString()}. {RangeValidator}";
}

/// <summary>The bounds of a setting, both inclusive. What is not a number lies below every number.</summary>
public readonly record struct RangeValidator<T>([property: JsonPropertyName("min")] T Min, [property: JsonPropertyName("max")] T Max)
    where T : IComparable<T>
{
    /// <summary>The value, or for one outside the range the nearer bound, if it may be mended.</summary>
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
