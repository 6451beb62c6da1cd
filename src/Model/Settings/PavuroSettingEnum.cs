namespace Pavuro.Model;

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
