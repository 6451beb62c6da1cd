namespace Pavuro.Model;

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
